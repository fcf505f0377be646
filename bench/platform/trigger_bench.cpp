/*
 * Times frames in which 200 walkers move among 50 triggers against frames in which each walker
 * casts one ray at the ground. Crowd builds the floor and the walkers and moves them alike for
 * both sides. Both also call Frame::Step after the walk, so what differs is the triggers and the
 * rays.
 */
#include "platform/physics/box_collider.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/physics.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Walkers = 200, Areas = 50, Row = 20;
constexpr float Gap = 4;

// Characters in rows, on a floor with crates. Each call moves all by a step, there and back.
class Crowd {
 public:
  Crowd() {
    const Ref<SceneObject> floor = SceneObject::Create("floor");
    // The floor is 1 high, so its top is at -1.5, below the walkers at 0 and within the rays'
    // length of 5.
    floor->GetTransform().SetPosition({0, -2, 0});
    floor->Add<BoxCollider>()->SetSize({300, 1, 300});
    for (int i = 0; i < Walkers; ++i) {
      walkers.push_back(SceneObject::Create("walker"));
      walkers.back()->GetTransform().SetPosition(PlaceOf(i));
      walkers.back()->Add<CharacterCapsule>();
    }
  }
  static Vector3 PlaceOf(int walker) { return {walker % Row * Gap, 0, walker / Row * Gap}; }

  void Walk() {
    // Steps 0 to 19 go right and 20 to 39 go back, so a walker strays about 2 at most, half the
    // gap to its neighbour.
    const float way = steps++ / 20 % 2 ? -0.1f : 0.1f;
    for (const Ref<SceneObject>& walker : walkers) walker->GetTransform().Move({way, 0, 0});
  }

  std::vector<Ref<SceneObject>> walkers;

 private:
  int steps = 0;
};

void StepAmongTriggers(benchmark::State& state) {
  const bench::World world;
  Crowd crowd;
  for (int i = 0; i < Areas; ++i) {
    const Ref<SceneObject> area = SceneObject::Create("area");
    // Every fourth walker gets an area: area 3 lies at walker 12. The box is 3 wide and centred
    // 1.5 to the right, so it covers the walker's way from 0 to 2.
    area->GetTransform().SetPosition(Crowd::PlaceOf(i * Walkers / Areas) + Vector3{1.5f, 0, 0});
    const auto box = area->Add<BoxCollider>();
    box->SetSize({3, 3, 3});
    box->SetTrigger(true);
  }
  for (auto _ : state) {
    crowd.Walk();
    Frame::Step(0.01);
  }
}

void FindGround(benchmark::State& state) {
  const bench::World world;
  Crowd crowd;
  for (auto _ : state) {
    crowd.Walk();
    for (const Ref<SceneObject>& walker : crowd.walkers)
      if (!Physics::CastRay({walker->GetTransform().GetPosition(), -Vector3::Up}, 5))
        return state.SkipWithError("no ground");
    Frame::Step(0.01);
  }
}

const bench::Row TriggerFrame({.name = "trigger_frame",
                               .measured = StepAmongTriggers,
                               .atMost = 1.5,
                               .baseline = FindGround,
                               .baselineText = "200 that walk look for the ground, one ray each"});
}  // namespace

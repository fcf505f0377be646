/*
 * Times CharacterCapsule::Move against one sphere cast on the same Hillside. Hillside builds the
 * terrain, the wall and the character, and holds the place where each pass starts. Both functions
 * put the character back there in every pass, so both pay for that and the moves don't add up.
 */
#include "platform/physics/box_collider.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/physics.h"
#include "platform/physics/terrain_collider.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

// A character beside a wall, on the flank of a hill.
class Hillside {
 public:
  Hillside() {
    const Ref<SceneObject> land = SceneObject::Create("land");
    const Ref<Terrain> terrain = land->Add<Terrain>();
    terrain->SetHills({{0, 0, 60, 10}});
    land->Add<TerrainCollider>()->SetTerrain(terrain);
    const Ref<SceneObject> wall = SceneObject::Create("wall");
    // The wall is 1 thick and centred on z = 1, so its near face is at 0.5, beside the character
    // at z = 0.
    wall->GetTransform().SetPosition({15, 5, 1});
    wall->Add<BoxCollider>()->SetSize({10, 10, 1});
    place = {15, terrain->HeightAt(15, 0) + 1, 0};
    character = SceneObject::Create("character")->Add<CharacterCapsule>();
    character->Move(Vector3::Up);  // the first move builds the terrain's tree
  }

  Vector3 place;
  Ref<CharacterCapsule> character;

 private:
  // Built before the constructor's body runs, so the world is there for the first object.
  const bench::World world;
};

void MoveCapsule(benchmark::State& state) {
  const Hillside hillside;
  for (auto _ : state) {
    hillside.character->GetTransform().SetPosition(hillside.place);
    // The step goes down and towards the wall and must touch both. Any other set of flags ends the
    // run.
    if (hillside.character->Move({-0.1f, -0.02f, 0.02f}) !=
        (CharacterCapsule::Sides | CharacterCapsule::Below))
      return state.SkipWithError("the character misses ground or wall");
  }
}

void CastSphere(benchmark::State& state) {
  const Hillside hillside;
  // Starts 3 above the ground, as the place is already 1 above it.
  const Ray down{hillside.place + Vector3::Up * 2, -Vector3::Up};
  for (auto _ : state) {
    hillside.character->GetTransform().SetPosition(hillside.place);
    if (!Physics::CastSphere(down, 0.4f, 10)) return state.SkipWithError("the sphere misses the ground");
  }
}

const bench::Row CapsuleMove({.name = "capsule_move",
                              .measured = MoveCapsule,
                              .atMost = 5,
                              .baseline = CastSphere,
                              .baselineText = "one sphere sweep there"});
}  // namespace

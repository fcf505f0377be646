/*
 * Measures how a thousand move managers make their models follow the places of their creatures.
 * Runners sets up the models on a grid, and FollowPlaces then repeats three steps: shift the
 * places, raise "MoveManager.Update", move the models. RunAhead has no move managers; its
 * controllers get a speed once and then only move the models. The difference is thus the work of
 * the managers and of shifting the places.
 */
#include <memory>
#include <vector>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/managers/creature_manager_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/state/state_manager.h"
#include "engine/core/update/update_register.h"
#include "engine/start/bare_driver.h"
#include "platform/scene/frame.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/entity_creature.h"

namespace {
using namespace platform;
using Managers = CreatureManagerObjectPool;

constexpr int Crowd = 1000;
constexpr float FrameSeconds = 1 / 30.0f;
constexpr Vector3 Speed{0, 0, 4.8f};  // of the model, while its creature makes 5 m/s

struct Runners {
  Runners() {
    engine::BareDriver::Create();
    ACTLayerUtils::Init();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    for (int i = 0; i < Crowd; ++i) {
      EntityCreature& runner = *all.emplace_back(std::make_unique<EntityCreature>());
      runner.id = i + 1;
      runner.speed = 500;
      runner.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("runner"), 0);
      // A grid of 40 columns and 25 rows, 3 m apart. Runner 85, for example, is in column 5 of row
      // 2 and stands at (15, 0, 6).
      runner.actor->SetPosition({3.0f * (i % 40), 0, 3.0f * (i / 40)});
      // The place starts one second of running ahead of the model, so the model has somewhere to
      // go from the first step on.
      runner.position = runner.actor->GetPosition() + Speed;
      runner.stateManager = Managers::Create<StateManager>(runner);
      if (i % 33 == 0) Frame::Step(FrameSeconds);  // else all would look for the ground in the same frame
    }
  }
  // Calls the controllers directly, so that both benchmarks move the models by the same code and
  // outside a frame.
  void MoveModels() const {
    for (const auto& runner : all) runner->actor->actorController->Update();
  }

  const bench::World world;
  std::vector<std::unique_ptr<EntityCreature>> all;
};

// A run has few steps, and the first ones would count most, since they find no creature in the caches.
template <class Step> void MeasureWarm(benchmark::State& state, const Step& step) {
  for (int i = 0; i < 10; ++i) step();
  for (auto _ : state) step();
}

void FollowPlaces(benchmark::State& state) {
  const Runners runners;
  for (const auto& runner : runners.all) {
    // Added here and not in Runners, since RunAhead must do without these managers.
    runner->moveManager = Managers::Create<MoveManager>(*runner);
    runner->moveManager->SetAccordingMode(AccordingMode::AccordingEntity);
  }
  const auto& step = (*UpdateRegister::GetInstance().updateDelegates().Find("MoveManager.Update"))->onUpdate;
  MeasureWarm(state, [&] {
    // Each turn shifts the place by 4.8 / 30 = 0.16 m, so the target keeps running away and the
    // managers do not come to rest. This has to happen before the raise, and the models move last,
    // with what the managers have just decided.
    for (const auto& runner : runners.all) runner->position += Speed * FrameSeconds;
    step.RaiseUnguarded();
    runners.MoveModels();
  });
}

void RunAhead(benchmark::State& state) {
  const Runners runners;
  for (const auto& runner : runners.all) runner->actor->actorController->Move(Speed);
  MeasureWarm(state, [&] { runners.MoveModels(); });
}

const bench::Row MoveStep({.name = "move_step",
                           .measured = FollowPlaces,
                           .atMost = 2,
                           .baseline = RunAhead,
                           .baselineText = "their controllers alone, which move the same models"});
}  // namespace

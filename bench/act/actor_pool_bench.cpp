#include <fmt/format.h>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/start/bare_driver.h"
#include "platform/assets/bundle.h"
#include "platform/files/folders.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/game_object_pool_manager.h"

namespace {
using namespace platform;

constexpr int32_t Record = 1;

Ref<Object> Load(std::string_view asset) {
  return Bundle::FromFile(fmt::format("{}/files/Resources/{}.u", Folders::Instance().application, asset))
      ->GetMain();
}

// The template of a person of the content.
struct People {
  People() {
    engine::BareDriver::Create();
    ACTLayerUtils::Init();
    SceneObject::Create("system")->Add<ACTSystemDriver>();
    person->Get<Animator>()->SetController(
        Load("controllers$character.base.controller").As<AnimatorController>());
  }

  Ref<ACTActor> Make() const {
    return ACTSystemDriver::actorManager().CreateActor(*SceneObject::Copy(*person), Record);
  }

  const bench::World world;
  const Ref<SceneObject> person = Load("characters$avatar$101$101.prefab").As<SceneObject>();
};

void TakeAndGiveBack(benchmark::State& state) {
  const People people;
  GameObjectPoolManager& pool = GameObjectPoolManager::GetInstance();
  pool.ReleaseActorGameObject(Record, *people.Make());
  const auto giveBack = [&](Ref<ACTActor> actor) { pool.ReleaseActorGameObject(Record, *actor); };
  const auto take = ActorPool::Taker::Unowned(giveBack);
  for (auto _ : state) {
    pool.CreateActorGameObject(Record, take, true);
    FreeRetired();
  }
}

void MakeAndDestroy(benchmark::State& state) {
  const People people;
  for (auto _ : state) {
    DestroyNow(Ref(people.Make()->GetOwner()));
    FreeRetired();
  }
}

const bench::Row ActorReuse({.name = "actor_reuse",
                             .measured = TakeAndGiveBack,
                             .atMost = 0.25,
                             .baseline = MakeAndDestroy,
                             .baselineText = "making a new one from its loaded template and destroying it"});
}  // namespace

#include <algorithm>
#include <limits>
#include <memory>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/target/player_lock_target_manager.h"
#include "engine/core/world/vorn_world.h"
#include "engine/start/bare_driver.h"
#include "platform/types/type_registry.h"
#include "resource/pool/object_pool.h"
#include "support/comparison.h"
#include "support/world.h"
#include "world/entity/entity_player.h"

namespace {
using namespace platform;

constexpr int Monsters = 2000, Near = 50;

// Monsters on a long road, and the player at its beginning.
struct Road {
  Road() {
    ObjectPool::Instance().Initialize("", ReleaseAssetRecord(), 60, false);  // no arrow comes
    EntityPlayer::Shared().Player = player;
    player.lockTargetManager = std::make_unique<PlayerLockTargetManager>(player);
    EntityMgr::Instance().RegisterEntityType("Monster", TypeRegistry::Instance().Get("EntityCreature"));
    for (int i = 0; i < Monsters; ++i) {
      auto& monster = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("Monster", {}));
      monster.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
      monster.faction_id = 2;
      monster.SetCurHp(1);
      const bool isNear = i % (Monsters / Near) == 0;
      monster.position = {isNear ? 10.0f : 100.0f, 0, 0};
    }
  }

  const bench::World world;
  const Ref<engine::BareDriver> driver = engine::BareDriver::Create();
  const Ref<ACTSystemDriver> models = SceneObject::Create("system")->Add<ACTSystemDriver>();
  EntityPlayer player;
};

void PickTarget(benchmark::State& state) {
  Road road;
  for (auto _ : state) road.player.lockTargetManager->FindNewTarget();
  if (road.player.target_id() == 0) state.SkipWithError("nobody is a target");
}

void MeasureDistances(benchmark::State& state) {
  const Road road;
  for (auto _ : state) {
    float nearest = std::numeric_limits<float>::max();
    for (const uint32_t id : VornWorld::EntityIDs().items)
      nearest = std::min(nearest, Distance(VornWorld::GetEntity(id)->position, road.player.position));
    benchmark::DoNotOptimize(nearest);
  }
}

const bench::Row TargetPick({.name = "target_pick",
                             .measured = PickTarget,
                             .atMost = 2,
                             .baseline = MeasureDistances,
                             .baselineText = "a walk over the same entities that only measures distances"});
}  // namespace

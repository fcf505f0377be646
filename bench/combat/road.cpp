/*
 * Builds the scene that the target benchmarks share: a player with a lock-target manager, and 2000
 * monsters at two distances to the north. Each creature gets its place first and its model
 * afterwards, since PlaceModel copies the position to the transform.
 */
#include "combat/road.h"

#include "act/actor/act_actor.h"
#include "combat/target/player_lock_target_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/types/type_registry.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace bench {
namespace {
void PlaceModel(EntityCreature& creature) {
  creature.actor = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("model"), 0);
  creature.GetTransform()->SetPosition(creature.position);
}
}  // namespace

Road::Road() {
  constexpr int Monsters = 2000, Near = 50;
  // Without assets: the arrow over the target never comes.
  ObjectPool::Instance().Initialize("", ReleaseAssetRecord(), 60, false);
  EntityPlayer::Shared().Player = player;
  player.lockTargetManager = std::make_unique<PlayerLockTargetManager>(player);
  PlaceModel(player);
  EntityMgr::Instance().RegisterEntityType("Monster", TypeRegistry::Instance().Get("EntityCreature"));
  for (int i = 0; i < Monsters; ++i) {
    auto& monster = dynamic_cast<EntityCreature&>(EntityMgr::Instance().CreateClientEntity("Monster", {}));
    monster.faction_id = 2;
    monster.SetCurHp(1);
    // True for every 40th monster, that is for 0, 40 and so on up to 1960, which makes 50.
    const bool isNear = i % (Monsters / Near) == 0;
    monster.position = {0, 0, isNear ? 10.0f : 100.0f};
    PlaceModel(monster);
  }
}
}  // namespace bench

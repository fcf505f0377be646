#include "world/player/fight_messages.h"

#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

using platform::Ref;

namespace world {
bool CanDiscardCast(const Ref<EntityCreature>& caster) {
  return !caster || caster->crowd.isHideMonster() || !caster->actor ||
         !(caster->actorVisible() || caster->IsPlayer());
}

bool CanDiscardEndOfBuff(const Ref<EntityCreature>& target) {
  return !target || target->crowd.isHideMonster() || target->crowd.isHideEntity();
}

bool CanDiscardBuff(const Ref<EntityCreature>& target) {
  return CanDiscardEndOfBuff(target) || !(target->actor || target->isInit);
}

bool CanDiscardNumber(const Ref<EntityCreature>& target) {
  return CanDiscardEndOfBuff(target) || !target->actor;
}

bool IsTooFar(const EntityCreature& creature) {
  return Distance(creature.position, EntityPlayer::Shared().Player->position) >
         PlayerSettingManager::GetInstance().battleDistanceLimit();
}
}  // namespace world

#include "combat/event/blow.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/skill/hit_reaction.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/state/state_manager.h"
#include "foundation/system/system_config.h"
#include "world/entity/entity_creature.h"

using namespace platform;

void Blow::Land() const {
  callback();
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(targetID);
  if (!target || !target->actor || !target->stateManager->CanDO(CharacterAction::HIT_ABLE)) return;
  const Ref<EntityCreature> attacker = CombatSystemTools::GetCreatureByID(casterID);
  const Ref<ACTActor> caster = attacker ? attacker->actor : nullptr;
  ACTActor& struck = *target->actor;

  if (events.setting && !target->cantBeHit) ReactToHit(struck, caster.Get(), *events.setting);
  if (events.visualFX && !SystemConfig::Instance().BlockBeHitFx)
    ACTVisualFXManager::GetInstance().PlayACTEventVisualFX(*events.visualFX, struck, {}, qualitySettingValue,
                                                           VisualFXPriority::L, caster ? caster : struck);
  if (events.material) struck.materialAnimationController->PlayMaterialAnimation(*events.material);
  target->bufferManager->PlaySpecialFX();
  if (events.sound && caster) caster->soundController->PlayBeHitSoundFX(*events.sound);
  struck.soundController->PlaySelfBeHitSound();
}

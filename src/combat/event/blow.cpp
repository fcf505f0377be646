#include "combat/event/blow.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/event/hit_visual_event.h"
#include "combat/state/state_manager.h"
#include "foundation/system/system_config.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
void Pause(const Ref<ACTActor>& actor, float frames) {
  if (actor && frames > 0) actor->animationController->PauseTo(static_cast<int>(frames));
}

void React(ACTActor& struck, const Ref<ACTActor>& caster, const ACTEventBeHitSetting& setting) {
  struck.actorController->Stop();
  const int32_t action = struck.actorState->GetOnGround() ? setting.BeHitAction : setting.BeHitAirAction;
  if (action > 0) struck.animationController->PlayAction(action);
  Pause(struck, setting.HitTimeScaleKeep);
  Pause(caster, setting.HitTimeScale);
  if (const auto material = FindHitVisualEvent<ACTEventChangeMaterial>(setting))
    struck.materialAnimationController->PlayMaterialAnimation(*material);
}
}  // namespace

void Blow::Land() const {
  callback();
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(targetID);
  if (!target || !target->actor || !target->stateManager->CanDO(CharacterAction::HIT_ABLE)) return;
  const Ref<EntityCreature> attacker = CombatSystemTools::GetCreatureByID(casterID);
  const Ref<ACTActor> caster = attacker ? attacker->actor : nullptr;
  ACTActor& struck = *target->actor;

  if (events.setting && !target->cantBeHit) React(struck, caster, *events.setting);
  if (events.visualFX && !SystemConfig::Instance().BlockBeHitFx)
    ACTVisualFXManager::GetInstance().PlayACTEventVisualFX(*events.visualFX, struck, {}, qualitySettingValue,
                                                           VisualFXPriority::L, caster ? caster : struck);
  if (events.material) struck.materialAnimationController->PlayMaterialAnimation(*events.material);
  target->bufferManager->PlaySpecialFX();
  if (events.sound && caster) caster->soundController->PlayBeHitSoundFX(*events.sound);
  struck.soundController->PlaySelfBeHitSound();
}

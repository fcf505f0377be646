#include "act/effects/act_fx_controller.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "foundation/system/engine_prop_utils.h"

using platform::Action;

ACTFXController::ACTFXController(ACTActor& actor) : actor(actor) {
  actor.actorState->OnGroundCB = Action<>::Of<&ACTFXController::OnGround>(this);
  actor.actorState->OnAirCB = Action<>::Of<&ACTFXController::OnAir>(this);
}

void ACTFXController::SetTriggerVisualFX(const Effect& triggerVisualFX) {
  if (Trigger* trigger = FindTrigger(triggerVisualFX->TriggerFXType)) trigger->effect = triggerVisualFX;
}

void ACTFXController::RemoveTriggerVisualFX(const Effect& triggerVisualFX) {
  Trigger* trigger = FindTrigger(triggerVisualFX->TriggerFXType);
  if (trigger && trigger->effect == triggerVisualFX) trigger->effect = nullptr;
}

void ACTFXController::Update() {
  for (Trigger* trigger : {&onGround, &onAir}) {
    const size_t due =
        std::erase_if(trigger->dueTimes, [now = EnginePropUtils::Now()](double time) { return time < now; });
    for (size_t i = 0; i < due; ++i) Play(*trigger);
  }
}

// Null for an unknown type.
ACTFXController::Trigger* ACTFXController::FindTrigger(ACTTriggerFXType type) {
  switch (type) {
    case ACTTriggerFXType::OnGround: return &onGround;
    case ACTTriggerFXType::OnAir: return &onAir;
    default: return nullptr;
  }
}

void ACTFXController::Pull(Trigger& trigger) {
  if (!trigger.effect) return;
  if (trigger.effect->PlayDelay > 0) {
    trigger.dueTimes.push_back(EnginePropUtils::Now() + trigger.effect->PlayDelay);
  } else {
    Play(trigger);
  }
}

// During the delay the effect may have been played or removed.
void ACTFXController::Play(Trigger& trigger) {
  const Effect effect = trigger.effect;
  if (!effect) return;
  if (!effect->IsLoop) trigger.effect = nullptr;
  ACTVisualFXManager::GetInstance().PlayACTEventVisualFX(*effect, actor, {});
}

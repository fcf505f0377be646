#include "combat/event/act_skill_event_handler.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_runtime_data.h"
#include "foundation/log/logger_helper.h"

float ACTSkillEventHandler::GetEventDelay(int32_t mainID, int32_t eventIdx) {
  if (const auto event = ACTRunTimeData::GetEventBySkillIDAndEventIdx(mainID, eventIdx)) return event->Delay;
  LoggerHelper::Error("GetEventDelay Error:{0}:{1}", mainID, eventIdx);
  return 0;
}

void ACTSkillEventHandler::OnEvent(const Ref<ACTActor>& actor, int32_t mainID, int32_t eventIdx) {
  const auto event = ACTRunTimeData::GetEventBySkillIDAndEventIdx(mainID, eventIdx);
  if (!event)
    return LoggerHelper::Error("@XXX 找不到对应的技能事件 ACTSkillEventHandler OnEvent Error:{0}:{1}", mainID,
                               eventIdx);
  const auto play = [&]<class Event>(void (*show)(ACTActor&, const Event&)) {
    const std::shared_ptr<Event> whole = event->As<Event>();
    if (actor && whole) show(*actor, *whole);
  };
  switch (event->EventFXType) {
    case EventType::SoundFX: return play(OnSoundFX);
    case EventType::VisualFX: return play(OnVisualFX);
    case EventType::AnimationFX: return play(OnAnimationFX);
    default: return;
  }
}

void ACTSkillEventHandler::OnVisualFX(ACTActor& actor, const ACTEventVisualFX& event) {
  ACTVisualFXManager::GetInstance().PlayACTEventVisualFX(event, actor, {});
}

void ACTSkillEventHandler::OnSoundFX(ACTActor& actor, const ACTEventSoundFX& event) {
  actor.soundController->PlayHitSoundFX(event);
}

void ACTSkillEventHandler::OnAnimationFX(ACTActor& actor, const ACTEventAnimationFX& event) {
  actor.animationController->PlayAnimationFX(event);
  ACTActorController& body = *actor.actorController;
  body.Jump(event.UpVelocity, event.KeepFloatTime);
  body.SetSlowRate(event.SlowRate);
  body.Move(Unit(actor.GetForward()) * event.PushForce);
}

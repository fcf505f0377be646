#include "act/actor/actor_select_trigger.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/scene_object.h"

platform::Vector3 ActorSelectTrigger::GetActorPosition() const { return GetTransform().GetPosition(); }

void ActorSelectTrigger::OnTouchEvent() {
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_TOUCH_ENTITY, id);
  const double now = EnginePropUtils::Now();
  const bool isSecond = clickTimeStamp > 0 && now - clickTimeStamp <= DOUBLE_CLICK_TIME_SPAN;
  clickTimeStamp = isSecond ? 0 : now;
  if (isSecond) OnDoubleTouchEvent();
}

void ActorSelectTrigger::OnDoubleTouchEvent() {
  EventDispatcher::TriggerEvent(TouchEvents::Instance().ON_DOUBLE_TOUCH_ENTITY, id);
}

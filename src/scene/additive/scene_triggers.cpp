/*
 * Sends an event with the name of the volume's own object when something enters. What entered
 * isn't looked at, so the layers and colliders of the scene decide who can set it off.
 */
#include "scene/additive/scene_triggers.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/scene/scene_object.h"

void SceneWaitingArea::OnTriggerEnter(platform::Collider& /*other*/) {
  EventDispatcher::TriggerEvent(SceneEvents::Instance().TriggerSceneWaitingArea, GetOwner().GetName());
}

void DynamicViewController::OnTriggerEnter(platform::Collider& /*other*/) {
  EventDispatcher::TriggerEvent(SceneEvents::Instance().DynamicViewSwitch, GetOwner().GetName());
}

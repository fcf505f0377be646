#include "act/system/act_event_listener.h"

ACTEventListener& ACTEventListener::Get(platform::SceneObject& object) {
  const platform::Ref<ACTEventListener> listener = object.Get<ACTEventListener>();
  return listener ? *listener : *object.Add<ACTEventListener>();
}

#include "platform/ui/button.h"

namespace platform {
bool Click(Ref<SceneObject> object) {
  if (!object || !object->IsActiveInTree()) return false;
  const Ref<Button> button = object->GetRunningInParents<Button>();
  if (!button || !button->interactable) return false;

  // Both lists as they are now, since a listener may change them or destroy the button.
  const std::vector<SavedListener> savedListeners = button->savedListeners;
  const Event<> clicked = button->clicked;
  for (const auto& [target, method] : savedListeners) {
    if (target) target->Call(method);
  }
  clicked.Raise();
  return true;
}
}  // namespace platform

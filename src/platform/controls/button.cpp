#include "platform/controls/button.h"

namespace platform {
bool Button::Click() {
  if (!IsInteractable()) return false;

  // Both lists as they are now, since a listener may change them or destroy the button.
  const std::vector<SavedListener> presentListeners = savedListeners;
  const Event<> presentClicked = clicked;
  for (const auto& [target, method] : presentListeners) {
    if (target) target->Call(method);
  }
  presentClicked.Raise();
  return true;
}

void Button::OnClicked(const Pointer& pointer) {
  if (pointer.IsPrimary() && !pointer.isDragging) Click();
}

bool Click(Ref<SceneObject> object) {
  if (!object || !object->IsActiveInTree()) return false;
  const Ref<Button> button = object->GetRunningInParents<Button>();
  return button && button->Click();
}
}  // namespace platform

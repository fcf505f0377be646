/*
 * Passes clicks by pointer or by code through the same check before `clicked` is raised.
 */
#include "platform/controls/button.h"

namespace platform {
bool Button::Click() {
  if (!IsInteractable()) return false;
  TellClick();
  return true;
}

void Button::OnClicked(const Pointer& pointer) {
  if (pointer.IsPrimary() && !pointer.isDragging) Click();
}

bool Click(Ref<SceneObject> object) {
  if (!object || !object->IsActiveInTree()) return false;
  const Ref<Button> button = object->GetRunningInParents<Button>();
  // A locked button ends the search; none further up is tried.
  return button && button->Click();
}
}  // namespace platform

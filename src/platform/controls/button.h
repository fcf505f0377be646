#pragma once

#include "platform/controls/selectable.h"

namespace platform {
class Button : public Selectable, public ClickHandler {
 public:
  // Tells whether it took the click, which it does while it is interactable.
  bool Click();
  // What a click raises, for whoever has to go past the lock.
  void TellClick() const { Tell(clicked); }

  Event<> clicked;

 protected:
  void OnClicked(const Pointer& pointer) override;
};

// Clicks the nearest running button on the object or above it without any pointer, and tells whether one took
// the click. None does if the object is null or not active, or if that button is not interactable.
bool Click(Ref<SceneObject> object);
}  // namespace platform

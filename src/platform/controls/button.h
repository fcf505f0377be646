#pragma once

#include <string>
#include <vector>

#include "platform/controls/selectable.h"
#include "platform/core/event.h"
#include "platform/scene/scene_object.h"

namespace platform {
// A listener that a description can name: a message to an object.
struct SavedListener {
  Ref<SceneObject> target;
  std::string method;
};

class Button : public Selectable, public ClickHandler {
 public:
  // Tells whether it took the click, which it does while it is interactable.
  bool Click();

  // A click goes to the saved listeners first. Copies take only those along.
  std::vector<SavedListener> savedListeners;
  Event<> clicked;

 protected:
  void OnClicked(const Pointer& pointer) override;
};

// Clicks the nearest running button on the object or above it without any pointer, and tells whether one took
// the click. None does if the object is null or not active, or if that button is not interactable.
bool Click(Ref<SceneObject> object);
}  // namespace platform

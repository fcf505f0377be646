#pragma once

#include <string>
#include <vector>

#include "platform/controls/transition.h"
#include "platform/core/event.h"
#include "platform/data/value.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/pointer.h"

namespace platform {
// A listener that a description can name: a message to an object, with what the event tells.
struct SavedListener {
  Ref<SceneObject> target;
  std::string method;
};

// The base of all controls that a player can press or choose. A class that overrides one of its handlers calls
// it, too.
class Selectable : public Component, public PressHandler, public HoverHandler {
 public:
  // Whether it answers: neither it nor a group above it is switched off.
  bool IsInteractable() const { return interactable && CanvasGroup::LetAnswer(GetOwner()); }

  bool interactable = true;
  Transition transition;
  // They hear of the control's event before its other listeners. Copies take only these along.
  std::vector<SavedListener> savedListeners;

 protected:
  Selectable() = default;

  // A press on it is none on what lies around it.
  void OnPressed(const Pointer& /*pointer*/) override {}

  // Whether the control itself answers that press, click or drag.
  bool Answers(const Pointer& pointer) const { return pointer.IsPrimary() && IsInteractable(); }

  // Tells the saved listeners, and then those of the event. A template tells nobody.
  template <class... Args> void Tell(const Event<Args...>& event, const Args&... args) const {
    if (GetOwner().IsTemplate()) return;
    // Both lists as they are now, since a listener may change them or destroy the control.
    const std::vector<SavedListener> presentListeners = savedListeners;
    const Event<Args...> presentEvent = event;
    for (const auto& [target, method] : presentListeners) {
      if (target) target->Call(method, {Value(args)...});
    }
    presentEvent.Raise(args...);
  }
};
}  // namespace platform

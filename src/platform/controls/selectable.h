#pragma once

#include "platform/controls/transition.h"
#include "platform/scene/component.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/pointer.h"

namespace platform {
// The base of all controls that a player can press or choose.
class Selectable : public Component, public PressHandler {
 public:
  // Whether it answers: neither it nor a group above it is switched off.
  bool IsInteractable() const { return interactable && CanvasGroup::LetAnswer(GetOwner()); }

  bool interactable = true;
  Transition transition;

 protected:
  Selectable() = default;

  // A press on it is none on what lies around it.
  void OnPressed(const Pointer& /*pointer*/) override {}
};
}  // namespace platform

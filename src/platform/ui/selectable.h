#pragma once

#include "platform/scene/component.h"
#include "platform/ui/transition.h"

namespace platform {
// The base of all controls that a player can press or choose.
class Selectable : public Component {
 public:
  bool interactable = true;
  Transition transition;

 protected:
  Selectable() = default;
};
}  // namespace platform

#pragma once

#include "platform/animation/animator_controller.h"
#include "platform/animation/avatar.h"
#include "platform/scene/component.h"

namespace platform {
// Moves the bones below its object. So far it plays nothing.
class Animator final : public Component {
 public:
  Ref<AnimatorController> controller;
  Ref<Avatar> avatar;
};
}  // namespace platform

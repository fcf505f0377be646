#pragma once

#include "platform/scene/component.h"

namespace platform {
// The base of all that gives an object a body. It is on the layer of its object.
class Collider : public Component {
 public:
  bool isTrigger = false;  // it is noticed, but stops nobody

 protected:
  Collider() = default;
};
}  // namespace platform

#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
class BoxCollider final : public Collider {
 public:
  // In the space of its object.
  Vector3 center;
  Vector3 size{1, 1, 1};
};
}  // namespace platform

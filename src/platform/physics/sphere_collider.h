#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
class SphereCollider final : public Collider {
 public:
  // In the space of its object.
  Vector3 center;
  float radius = 0.5f;
};
}  // namespace platform

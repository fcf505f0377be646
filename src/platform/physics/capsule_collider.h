#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
// An upright post with round ends.
class CapsuleCollider : public Collider {
 public:
  // In the space of its object.
  Vector3 center;
  float radius = 0.5f;
  float height = 2;  // ends included
};
}  // namespace platform

#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
// Center and radius are in the space of its object. It stays round: the largest scale counts.
class SphereCollider final : public Collider {
 public:
  Vector3 GetCenter() const { return center; }
  float GetRadius() const { return radius; }
  void SetCenter(Vector3 newCenter) { Reshape(center, newCenter); }
  void SetRadius(float newRadius) { Reshape(radius, newRadius); }

 private:
  Form GetForm() const override { return BallForm{center, radius}; }

  Vector3 center;
  float radius = 0.5f;
};
}  // namespace platform

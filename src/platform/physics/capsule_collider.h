#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
// An upright post with round ends, in the space of its object. They stay round: across, the larger scale
// counts.
class CapsuleCollider : public Collider {
 public:
  Vector3 GetCenter() const { return center; }
  float GetRadius() const { return radius; }
  float GetHeight() const { return height; }  // ends included
  void SetCenter(Vector3 newCenter) { Reshape(center, newCenter); }
  void SetRadius(float newRadius) { Reshape(radius, newRadius); }
  void SetHeight(float newHeight) { Reshape(height, newHeight); }

 private:
  Form GetForm() const override { return PostForm{center, radius, height}; }

  Vector3 center;
  float radius = 0.5f;
  float height = 2;
};
}  // namespace platform

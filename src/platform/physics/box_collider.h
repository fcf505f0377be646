#pragma once

#include "platform/math/vector.h"
#include "platform/physics/collider.h"

namespace platform {
// Center and size are in the space of its object.
class BoxCollider final : public Collider {
 public:
  Vector3 GetCenter() const { return center; }
  Vector3 GetSize() const { return size; }
  void SetCenter(Vector3 newCenter) { Reshape(center, newCenter); }
  void SetSize(Vector3 newSize) { Reshape(size, newSize); }

 private:
  Form GetForm() const override { return BoxForm{center, size}; }

  Vector3 center;
  Vector3 size{1, 1, 1};
};
}  // namespace platform

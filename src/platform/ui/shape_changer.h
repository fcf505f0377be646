#pragma once

#include "platform/render/mesh.h"

namespace platform {
// A component that changes what the graphics on its object look like. Several do so in the order of adding.
struct ShapeChanger {
  virtual ~ShapeChanger() = default;
  virtual void ChangeShape(Geometry& shape) const = 0;
};
}  // namespace platform

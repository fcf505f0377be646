#pragma once

#include "platform/math/vector.h"

namespace platform {
// A box whose edges run along the axes.
struct Box {
  Vector3 center = {};
  Vector3 extents = {};  // half of the size

  constexpr Vector3 Min() const { return center - extents; }
  constexpr Vector3 Max() const { return center + extents; }
  constexpr Vector3 Size() const { return extents * 2; }

  bool operator==(const Box&) const = default;
};
}  // namespace platform

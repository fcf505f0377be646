#pragma once

#include "platform/math/vector.h"

namespace platform {
// A rectangle from its lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return Min() + Size(); }
  constexpr Vector2 Size() const { return {width, height}; }

  // The left and lower edges count, the other two do not, so that neighbours share no point.
  constexpr bool Contains(Vector2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }

  constexpr bool operator==(const Rect& other) const {
    return Min() == other.Min() && Size() == other.Size();
  }
};
}  // namespace platform

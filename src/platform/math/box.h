#pragma once

#include <algorithm>
#include <cmath>

#include "platform/math/matrix.h"
#include "platform/math/vector.h"

namespace platform {
// A box whose edges run along the axes.
struct Box {
  Vector3 center = {};
  Vector3 extents = {};  // half of the size

  static constexpr Box Between(Vector3 min, Vector3 max) { return {(min + max) / 2, (max - min) / 2}; }

  constexpr Vector3 Min() const { return center - extents; }
  constexpr Vector3 Max() const { return center + extents; }
  constexpr Vector3 Size() const { return extents * 2; }

  bool operator==(const Box&) const = default;
};

// The smallest box around both.
constexpr Box Around(const Box& a, const Box& b) {
  const auto lesser = [](float first, float second) { return std::min(first, second); };
  const auto greater = [](float first, float second) { return std::max(first, second); };
  return Box::Between(Vector3::Parts::Map(lesser, a.Min(), b.Min()),
                      Vector3::Parts::Map(greater, a.Max(), b.Max()));
}

// The smallest box around what that box becomes.
inline Box operator*(const Matrix& matrix, const Box& box) {
  const auto reach = [&](size_t axis, float extent) {
    return Vector3::Parts::Map([=](float part) { return std::abs(part) * extent; },
                               WithoutW(matrix.columns[axis]));
  };
  return {matrix.TransformPoint(box.center),
          reach(0, box.extents.x) + reach(1, box.extents.y) + reach(2, box.extents.z)};
}
}  // namespace platform

#pragma once

#include <array>

#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

namespace platform {
// 4 x 4; by default the identity. The columns of a placement are right, up and forward, each with its scale,
// and the position.
struct Matrix {
  std::array<Vector4, 4> columns = {{{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};

  // Scales, then turns, then moves.
  static Matrix Compose(Vector3 position, Quaternion rotation, Vector3 scale);

  // Nothing is divided by w: for a projection multiply by a `Vector4`.
  constexpr Vector3 TransformPoint(Vector3 point) const { return WithoutW(*this * WithW(point, 1)); }
  // Scaled and turned, but not moved.
  constexpr Vector3 TransformDirection(Vector3 direction) const {
    return WithoutW(*this * WithW(direction, 0));
  }

  constexpr Vector4 operator*(Vector4 vector) const {
    return columns[0] * vector.x + columns[1] * vector.y + columns[2] * vector.z + columns[3] * vector.w;
  }
  // First `other`, then this.
  Matrix operator*(const Matrix& other) const;

  bool operator==(const Matrix&) const = default;
};

// All zeros where there is no inverse, as with a scale of 0: that takes every point to the origin.
Matrix Inverse(const Matrix& matrix);
}  // namespace platform

#pragma once

#include <algorithm>
#include <cmath>

#include "platform/math/vector.h"

namespace platform {
// In double precision, since the errors of a cast grow along its way.
struct Vector3d {
  double x = 0, y = 0, z = 0;

  constexpr Vector3d() = default;
  constexpr Vector3d(double x, double y, double z) : x(x), y(y), z(z) {}
  constexpr explicit Vector3d(Vector3 vector) : x(vector.x), y(vector.y), z(vector.z) {}
  explicit operator Vector3() const {
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)};
  }
};

// The same vector in another library's type.
template <class Other> Other To(const Vector3d& vector) { return {vector.x, vector.y, vector.z}; }

constexpr Vector3d operator+(const Vector3d& a, const Vector3d& b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z};
}
constexpr Vector3d operator-(const Vector3d& a, const Vector3d& b) {
  return {a.x - b.x, a.y - b.y, a.z - b.z};
}
constexpr Vector3d operator-(const Vector3d& a) { return {-a.x, -a.y, -a.z}; }
constexpr Vector3d operator*(const Vector3d& a, double factor) {
  return {a.x * factor, a.y * factor, a.z * factor};
}
constexpr Vector3d operator/(const Vector3d& a, double divisor) { return a * (1 / divisor); }

constexpr double Dot(const Vector3d& a, const Vector3d& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3d Cross(const Vector3d& a, const Vector3d& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr double SquaredLength(const Vector3d& a) { return Dot(a, a); }
inline double Length(const Vector3d& a) { return std::sqrt(SquaredLength(a)); }

inline Vector3d Abs(const Vector3d& a) { return {std::abs(a.x), std::abs(a.y), std::abs(a.z)}; }
inline bool IsFinite(const Vector3d& a) { return std::isfinite(a.x + a.y + a.z); }

// A box along the axes of the world.
struct Extent {
  Vector3d low, high;

  // The smallest extent that holds all points.
  template <class Points> static Extent Of(const Points& points) {
    Extent extent{*std::begin(points), *std::begin(points)};
    for (const Vector3d& one : points) {
      extent.low = {std::min(extent.low.x, one.x), std::min(extent.low.y, one.y),
                    std::min(extent.low.z, one.z)};
      extent.high = {std::max(extent.high.x, one.x), std::max(extent.high.y, one.y),
                     std::max(extent.high.z, one.z)};
    }
    return extent;
  }
  Extent GrownBy(double room) const {
    const Vector3d around{room, room, room};
    return {low - around, high + around};
  }
};
}  // namespace platform

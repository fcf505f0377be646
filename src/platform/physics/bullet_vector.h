/*
 * Carries vectors over to Bullet and back, narrowing to float.
 */
#pragma once

#include <LinearMath/btVector3.h>

#include <cmath>

#include "platform/math/vector.h"

namespace platform {
inline btVector3 ToBullet(Vector3 vector) { return {vector.x, vector.y, vector.z}; }
inline Vector3 FromBullet(const btVector3& vector) {
  return {static_cast<float>(vector.x()), static_cast<float>(vector.y()), static_cast<float>(vector.z())};
}
// One infinite or NaN part spoils the sum; opposite infinities add up to NaN.
inline bool IsFinite(const btVector3& vector) { return std::isfinite(vector.x() + vector.y() + vector.z()); }
}  // namespace platform

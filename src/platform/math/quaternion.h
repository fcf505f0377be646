#pragma once

#include <cmath>

#include "platform/math/vector.h"

namespace platform {
// A rotation; by default none. The products and `Inverse` expect length 1: parts that come from outside go
// through `Unit` first. All other operations take any length, and (0, 0, 0, 0) as no rotation.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  // Degrees. Rolls about z, then pitches about x, then yaws about y, all three axes fixed. Positive pitch
  // looks down, positive yaw to the right, and positive roll lifts the right side.
  static Quaternion FromEuler(Vector3 degrees);
  // The axis may have any length; a zero one gives no rotation.
  static Quaternion AngleAxis(float degrees, Vector3 axis);
  // Turns z to `forward`, and y as near to `up` as that allows. Where `up` tells nothing, as when looking
  // straight along it, this is the shortest turn to `forward`. A zero `forward` gives no rotation.
  static Quaternion Look(Vector3 forward, Vector3 up = Vector3::Up);
  // The shortest turn, about `TurnAxis`; none if either is zero.
  static Quaternion FromTo(Vector3 from, Vector3 to);
};

// First `b`, then `a`.
constexpr Quaternion operator*(Quaternion a, Quaternion b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
          a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

constexpr Vector3 operator*(Quaternion rotation, Vector3 vector) {
  const Vector3 axis{rotation.x, rotation.y, rotation.z};
  const Vector3 sideways = 2 * Cross(axis, vector);
  return vector + rotation.w * sideways + Cross(axis, sideways);
}

constexpr Quaternion Inverse(Quaternion rotation) {
  return {-rotation.x, -rotation.y, -rotation.z, rotation.w};
}

namespace detail {
// How far rounding alone moves a value that is worked out from the parts of a rotation.
inline constexpr float Rounding = 1e-6f;

constexpr Vector4 ToParts(Quaternion rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }
constexpr Quaternion FromParts(Vector4 parts) { return {parts.x, parts.y, parts.z, parts.w}; }
}  // namespace detail

// The same rotation with length 1. A quaternion that has that length within rounding comes back bit for bit.
// Inlined, since each bone needs it several times a frame.
inline Quaternion Unit(Quaternion rotation) {
  const Vector4 parts = detail::ToParts(rotation);
  if (std::abs(SquaredLength(parts) - 1) <= detail::Rounding) return rotation;
  const float length = Length(parts);
  return length > NegligibleLength && std::isfinite(length) ? detail::FromParts(parts / length)
                                                            : Quaternion{};
}

// Each angle in [0, 360), the pitch within 90 degrees of level. Straight up or down the roll is 0.
Vector3 ToEuler(Quaternion rotation);

// The angle of the shortest turn from one to the other, in degrees: 0 to 180.
float Angle(Quaternion a, Quaternion b);

// True for the same rotation to about a thousandth of a degree, whatever the signs and lengths of the two.
bool operator==(Quaternion a, Quaternion b);

// Both go the short way, clamp the fraction and give length 1. `Slerp` turns evenly, `Lerp` is cheaper.
Quaternion Lerp(Quaternion from, Quaternion to, float fraction);
Quaternion Slerp(Quaternion from, Quaternion to, float fraction);
}  // namespace platform

#include "platform/math/quaternion.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
using detail::Rounding, detail::ToParts, detail::FromParts;

Quaternion AboutUnitAxis(float degrees, Vector3 axis) {
  const double half = degrees / DegreesPerRadian / 2;
  return FromParts(WithW(axis * static_cast<float>(std::sin(half)), static_cast<float>(std::cos(half))));
}

// The axes tell the product of any two parts, times 4. The four products with one part are the rotation
// scaled by that part, so the part chosen must not be small.
Quaternion FromAxes(Vector3 right, Vector3 up, Vector3 forward) {
  const float xx = 1 + right.x - up.y - forward.z;
  const float yy = 1 - right.x + up.y - forward.z;
  const float zz = 1 - right.x - up.y + forward.z;
  const float ww = 1 + right.x + up.y + forward.z;
  const float xy = right.y + up.x, xz = forward.x + right.z, yz = up.z + forward.y;
  const float xw = up.z - forward.y, yw = forward.x - right.z, zw = right.y - up.x;
  if (ww >= 1) return Unit(Quaternion{xw, yw, zw, ww});
  if (yy >= 1) return Unit(Quaternion{xy, yy, yz, yw});
  if (xx >= 1) return Unit(Quaternion{xx, xy, xz, xw});
  return Unit(Quaternion{xz, yz, zz, zw});
}

// Rounding must not make 359.99997 of an angle that is 0.
float ToEulerAngle(double radians) {
  const double signedRadians = std::remainder(radians, 2 * std::numbers::pi);
  if (std::abs(signedRadians) < Rounding) return 0;
  return WrapDegrees(static_cast<float>(signedRadians * DegreesPerRadian));
}

// Two rotations as points on the unit sphere. A point and its opposite are the same rotation, and the end is
// the nearer of the two.
struct Arc {
  Arc(Quaternion from, Quaternion to) : start(ToParts(Unit(from))), end(ToParts(Unit(to))) {
    if (Dot(start, end) < 0) end = -end;
  }

  // Half of the turn between the rotations.
  float Radians() const { return 2 * std::atan2(Length(start - end), Length(start + end)); }

  Vector4 start, end;
};
}  // namespace

Quaternion Quaternion::FromEuler(Vector3 degrees) {
  return AboutUnitAxis(degrees.y, Vector3::Up) * AboutUnitAxis(degrees.x, Vector3::Right) *
         AboutUnitAxis(degrees.z, Vector3::Forward);
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
  const Vector3 unitAxis = Unit(axis);
  return unitAxis == Vector3::Zero ? Quaternion{} : AboutUnitAxis(degrees, unitAxis);
}

Quaternion Quaternion::Look(Vector3 forward, Vector3 up) {
  const Vector3 ahead = Unit(forward);
  if (Cross(Unit(up), ahead) == Vector3::Zero) return FromTo(Vector3::Forward, ahead);
  const Vector3 right = TurnAxis(up, ahead);
  return FromAxes(right, Cross(ahead, right), ahead);
}

Quaternion Quaternion::FromTo(Vector3 from, Vector3 to) {
  return AboutUnitAxis(Angle(from, to), TurnAxis(from, to));
}

Vector3 ToEuler(Quaternion rotation) {
  const Quaternion unit = Unit(rotation);
  const double x = unit.x, y = unit.y, z = unit.z, w = unit.w;

  // The point (w - x, y + z) lies at half of yaw + roll, the point (w + x, y - z) at half of yaw - roll.
  // Their distances from the origin tell the pitch, and unlike its sine they stay sharp near the vertical.
  const double sumRadius = std::hypot(w - x, y + z);
  const double differenceRadius = std::hypot(w + x, y - z);
  const double pitch = std::atan2(2 * (w * x - y * z), sumRadius * differenceRadius);
  double halfSum = std::atan2(y + z, w - x);
  double halfDifference = std::atan2(y - z, w + x);

  // Straight down or up one of the points is the origin: yaw and roll then turn about the same axis.
  if (sumRadius < Rounding) halfSum = halfDifference;
  if (differenceRadius < Rounding) halfDifference = halfSum;
  return {ToEulerAngle(pitch), ToEulerAngle(halfSum + halfDifference),
          ToEulerAngle(halfSum - halfDifference)};
}

float Angle(Quaternion a, Quaternion b) { return std::min(ToDegrees(2 * Arc(a, b).Radians()), 180.0f); }

bool operator==(Quaternion a, Quaternion b) {
  const Arc arc(a, b);
  return arc.start == arc.end;
}

[[gnu::flatten]] Quaternion Lerp(Quaternion from, Quaternion to, float fraction) {
  const Arc arc(from, to);
  return Unit(FromParts(Lerp(arc.start, arc.end, fraction)));
}

Quaternion Slerp(Quaternion from, Quaternion to, float fraction) {
  const Arc arc(from, to);
  const float whole = arc.Radians();
  if (whole < Rounding) return Lerp(from, to, fraction);
  const float done = whole * Clamp01(fraction);
  return Unit(FromParts((arc.start * std::sin(whole - done) + arc.end * std::sin(done)) / std::sin(whole)));
}
}  // namespace platform

#include "platform/math/vector.h"

#include <algorithm>

namespace platform {
namespace {
// The arc cosine of the dot product would lose all angles within 0.02 degrees of 0 and of 180.
float RadiansBetween(Vector3 a, Vector3 b) { return std::atan2(Length(Cross(a, b)), Dot(a, b)); }

bool EitherIsZero(Vector3 a, Vector3 b) { return a == Vector3::Zero || b == Vector3::Zero; }

Vector3 Turn(Vector3 from, Vector3 toward, float radians) {
  return from * std::cos(radians) + Cross(TurnAxis(from, toward), from) * std::sin(radians);
}
}  // namespace

float Angle(Vector3 a, Vector3 b) { return EitherIsZero(a, b) ? 0 : ToDegrees(RadiansBetween(a, b)); }

Vector3 TurnAxis(Vector3 from, Vector3 to) {
  // Near opposites the cross product is mostly rounding, so it too must be set square to `from`.
  for (const Vector3 candidate : {Cross(Unit(from), Unit(to)), Vector3::Up}) {
    const Vector3 axis = Unit(ProjectOnPlane(candidate, from));
    if (axis != Vector3::Zero) return axis;
  }
  return Vector3::Right;
}

Vector3 Slerp(Vector3 from, Vector3 to, float fraction) {
  if (fraction <= 0 || fraction >= 1 || EitherIsZero(from, to)) return Lerp(from, to, fraction);
  const Vector3 direction = Turn(Unit(from), to, Lerp(0, RadiansBetween(from, to), fraction));
  return direction * Lerp(Length(from), Length(to), fraction);
}

Vector3 RotateToward(Vector3 from, Vector3 to, float maxRadians) {
  if (EitherIsZero(from, to)) return from;
  if (RadiansBetween(from, to) <= maxRadians) return Unit(to) * Length(from);
  return Turn(from, to, std::max(0.0f, maxRadians));
}

Vector3 SmoothDamp(Vector3 current, Vector3 goal, Vector3& velocity, float smoothSeconds,
                   float deltaSeconds) {
  const auto damp = [&](float Vector3::*part) {
    return SmoothDamp(current.*part, goal.*part, velocity.*part, smoothSeconds, deltaSeconds);
  };
  return {damp(&Vector3::x), damp(&Vector3::y), damp(&Vector3::z)};
}
}  // namespace platform

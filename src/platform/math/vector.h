#pragma once

#include <cmath>

#include "platform/math/partwise.h"

namespace platform {
// Operators, `Scale`, `Dot`, `SquaredLength` and `Lerp` of all three vectors are those of partwise.h.
struct Vector2 {
  float x = 0, y = 0;

  using Parts = PartList<&Vector2::x, &Vector2::y>;
};

// Left-handed: x points right, y up, z forward.
struct Vector3 {
  float x = 0, y = 0, z = 0;

  using Parts = PartList<&Vector3::x, &Vector3::y, &Vector3::z>;
  static const Vector3 Zero, One, Right, Up, Forward;
};

inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Right{1, 0, 0};
inline constexpr Vector3 Vector3::Up{0, 1, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1};

struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;

  using Parts = PartList<&Vector4::x, &Vector4::y, &Vector4::z, &Vector4::w>;
};

constexpr Vector4 WithW(Vector3 vector, float w) { return {vector.x, vector.y, vector.z, w}; }
constexpr Vector3 WithoutW(Vector4 vector) { return {vector.x, vector.y, vector.z}; }

template <Partwise T> float Length(T vector) { return std::sqrt(SquaredLength(vector)); }
template <Partwise T> float Distance(T a, T b) { return Length(a - b); }

// The same direction with length 1, or zero if the vector has no direction.
template <Partwise T> T Unit(T vector) {
  const float length = Length(vector);
  return length > NegligibleLength ? vector / length : T{};
}

constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// The share of `vector` along `line`, which may have any length. Along a zero vector there is none.
constexpr Vector3 Project(Vector3 vector, Vector3 line) {
  return line == Vector3::Zero ? Vector3::Zero : line * (Dot(vector, line) / SquaredLength(line));
}
constexpr Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) { return vector - Project(vector, normal); }

// In degrees, 0 to 180; 0 if either is zero.
float Angle(Vector3 a, Vector3 b);
inline float Angle(Vector2 a, Vector2 b) { return Angle(Vector3{a.x, a.y, 0}, Vector3{b.x, b.y, 0}); }

// The unit axis of the shortest turn from one direction to the other. Opposites turn about the axis nearest
// to up, so that a character who turns round stays upright; vertical ones turn about right.
Vector3 TurnAxis(Vector3 from, Vector3 to);

// Turns the direction and changes the length, both by the clamped fraction. With a zero vector it is `Lerp`.
Vector3 Slerp(Vector3 from, Vector3 to, float fraction);

// Keeps the length of `from`. A zero vector or a negative limit turns nothing.
Vector3 RotateToward(Vector3 from, Vector3 to, float maxRadians);

// Each part by itself, as for a single number.
Vector3 SmoothDamp(Vector3 current, Vector3 goal, Vector3& velocity, float smoothSeconds, float deltaSeconds);
}  // namespace platform

#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <ostream>

#include "platform/math/color.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

// GoogleTest looks for these functions beside the types that they print.
namespace platform {
inline void PrintTo(Vector2 v, std::ostream* out) { *out << fmt::format("({}, {})", v.x, v.y); }
inline void PrintTo(Vector3 v, std::ostream* out) { *out << fmt::format("({}, {}, {})", v.x, v.y, v.z); }
inline void PrintTo(Vector4 v, std::ostream* out) {
  *out << fmt::format("({}, {}, {}, {})", v.x, v.y, v.z, v.w);
}
inline void PrintTo(Color color, std::ostream* out) {
  *out << "rgba ";
  PrintTo(Vector4{color.r, color.g, color.b, color.a}, out);
}
inline void PrintTo(Quaternion rotation, std::ostream* out) {
  PrintTo(Vector4{rotation.x, rotation.y, rotation.z, rotation.w}, out);
  *out << ", Euler angles ";
  PrintTo(ToEuler(rotation), out);
}
}  // namespace platform

namespace test {
template <platform::Partwise T> float Gap(T a, T b) { return Distance(a, b); }

// By the raw parts, so that a result that is zero, NaN or not of length 1 is near no rotation.
inline float Gap(platform::Quaternion a, platform::Quaternion b) {
  const platform::Vector4 first{a.x, a.y, a.z, a.w}, second{b.x, b.y, b.z, b.w};
  return Distance(first, Dot(first, second) < 0 ? -second : second);
}

MATCHER_P2(IsWithin, tolerance, expected,
           fmt::format("is {}within {} of {}", negation ? "not " : "", tolerance,
                       testing::PrintToString(expected))) {
  const float gap = Gap(arg, expected);
  *result_listener << fmt::format("which is {} away", gap);
  return gap <= tolerance;
}

// Matches a vector, colour or rotation at most `tolerance` away; 1e-4 is a turn of about 0.01 degrees.
//   EXPECT_THAT(rotation * Vector3::Forward, test::IsNear({1, 0, 0}));
template <class T = platform::Vector3> testing::Matcher<T> IsNear(T expected, float tolerance = 1e-4f) {
  return IsWithin(tolerance, expected);
}
}  // namespace test

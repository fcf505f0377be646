#pragma once

#include <numbers>

// Degrees and radians. Each step is rounded to `float`, so the last digit may differ from that of the
// platform's `ToDegrees` and `ToRadians`.
class GameMathUtils {
 public:
  static constexpr float Radian2Angle(float radians) { return radians * 180 / std::numbers::pi_v<float>; }
  static constexpr float Angle2Radian(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }
};

#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <numbers>

namespace platform {
// -1, 0 or 1.
constexpr int Sign3(float value) { return (value > 0) - (value < 0); }
// -1 or 1; zero counts as positive.
constexpr int Sign2(float value) { return value < 0 ? -1 : 1; }

// The nearest whole number; halves go to the even one.
template <std::floating_point Number> Number RoundEven(Number value) { return std::rint(value); }

// Cuts toward zero and stops at the ends of the range; NaN gives 0. A plain cast is undefined for these.
template <std::integral Integer = int32_t> constexpr Integer ToInt(double value) {
  using Limits = std::numeric_limits<Integer>;
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  return std::isnan(value) ? 0 : static_cast<Integer>(value);
}

// NaN gives 0.
constexpr float Clamp01(float value) { return value >= 1 ? 1 : value > 0 ? value : 0; }

// The fraction is clamped to 0..1, and both ends are met exactly.
constexpr float Lerp(float from, float to, float fraction) {
  return fraction >= 1 ? to : from + (to - from) * Clamp01(fraction);
}

// One step of a critically damped spring that takes about `smoothSeconds` to come near the goal and never
// passes it. The caller keeps `velocity` from step to step.
float SmoothDamp(float current, float goal, float& velocity, float smoothSeconds, float deltaSeconds);

inline constexpr double DegreesPerRadian = 180 / std::numbers::pi;
constexpr float ToRadians(float degrees) { return static_cast<float>(degrees / DegreesPerRadian); }
constexpr float ToDegrees(float radians) { return static_cast<float>(radians * DegreesPerRadian); }

// The same angle in [0, 360), never -0. NaN and infinity give 0.
float WrapDegrees(float degrees);
// The same angle from -180 to 180, of one from 0 to 360. A pitch needs its sign.
constexpr float SignedDegrees(float degrees) { return degrees > 180 ? degrees - 360 : degrees; }
}  // namespace platform

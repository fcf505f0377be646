#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Arithmetic and random numbers of the action system. The engine's generator draws them, not that of the
// fights.
struct ACTMathUtils {
  // All integers from `min` to `max`, both included, in random order.
  static std::vector<int32_t> RandomSequence(int32_t min, int32_t max);

  // `max` is excluded for integers, and included for fractions.
  static int32_t Random(int32_t min, int32_t max);
  static uint32_t Random(uint32_t min, uint32_t max);
  static float Random(float min, float max);

  // A random index; the higher its weight, the likelier. -1 without weights. With integers, index 0 may come
  // up even if its weight is 0.
  static int32_t WeightedRandom(std::span<const float> weights);
  static int32_t WeightedRandom(std::span<const int32_t> weights);

  static constexpr float Radian2Angle(float radians) { return radians * 180 / Pi; }
  static constexpr float Angle2Radian(float degrees) { return degrees * Pi / 180; }

  static constexpr float Abs(float value) { return value < 0 ? -value : value; }
  // The lowest integer, which has no opposite, stays as it is.
  static constexpr int32_t Abs(int32_t value) {
    return value < 0 ? static_cast<int32_t>(0u - static_cast<uint32_t>(value)) : value;
  }
  // Compares the absolute values.
  static bool SizesDiffer(float a, float b);

 private:
  static constexpr float Pi = 3.1415927f;
};

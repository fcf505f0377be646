#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Small sums of the action system. Its draws come from the engine's generator, not from the fights'.
struct ACTMathUtils {
  // All integers between the two, both included, shuffled.
  static std::vector<int32_t> RandomSequence(int32_t min, int32_t max);

  // Of integers `max` is excluded, of fractions both ends are included.
  static int32_t Random(int32_t min, int32_t max);
  static uint32_t Random(uint32_t min, uint32_t max);
  static float Random(float min, float max);

  // An index, as often as its share of all weights; -1 if there are none. Among integers the first may come
  // up though its weight is 0.
  static int32_t WeightedRandom(std::span<const float> weights);
  static int32_t WeightedRandom(std::span<const int32_t> weights);

  static constexpr float Radian2Angle(float radians) { return radians * 180 / Pi; }
  static constexpr float Angle2Radian(float degrees) { return degrees * Pi / 180; }

  static constexpr float Abs(float value) { return value < 0 ? -value : value; }
  // The lowest integer, which has no opposite, stays as it is.
  static constexpr int32_t Abs(int32_t value) {
    return value < 0 ? static_cast<int32_t>(0u - static_cast<uint32_t>(value)) : value;
  }
  // True if the two DIFFER in size, whatever their signs.
  static bool Approximately(float a, float b);

 private:
  static constexpr float Pi = 3.1415927f;
};

#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <ranges>
#include <span>
#include <vector>

#include "platform/core/random.h"
#include "platform/math/color.h"
#include "platform/math/vector.h"

// Draws from the one generator that the game shares. Main thread only, and not for secrets. A range includes
// `min` and excludes `max`; unless `min` lies below `max`, the result is `max` and nothing is drawn.
class RandomUtils {
 public:
  // Start-up gives this generator the program's seed, if there is one; a test can `Foretell` its draws.
  static platform::Random& Shared();
  // Both take their seed from the wall clock: within one millisecond it is the same. Any thread may create a
  // generator of its own.
  static platform::Random CreateRandom();
  static void GenerateNewRandomGenerator();

  static int32_t GetRandomInt(int32_t min, int32_t max);
  // From 0 toward `max`, which may be negative.
  static int32_t GetRandomInt(int32_t max);
  // Any number but the greatest. A template, so that only a real `bool` comes here, and never a count.
  template <std::same_as<bool> Bool = bool> static int32_t GetRandomInt(Bool positive = true) {
    return GetRandomInt(positive ? 0 : INT32_MIN, INT32_MAX);
  }

  static float GetRandomFloat(float min, float max);
  // From 0 toward `max`, which may be negative.
  static float GetRandomFloat(float max = 1);

  static bool GetRandomBoolean();
  static uint8_t GetRandomByte();
  static void GetRandomBytes(std::span<char> bytes);

  // Every integer from one bound to the other, both included, in random order.
  static std::vector<int32_t> RandomSequence(int32_t min, int32_t max);

  // Shuffles from `start` to before `end`. Raises if that reaches outside the list.
  static constexpr int32_t ListEdge = -1;
  template <std::ranges::random_access_range List>
  static void RandomList(List& list, int32_t start = ListEdge, int32_t end = ListEdge);

  // An index, or -1 without weights. With integers the first index has one chance more than its weight, so it
  // can come up even with a weight of 0.
  static int32_t WeightedRandom(std::span<const float> weights);
  static int32_t WeightedRandom(std::span<const int32_t> weights);

  // The default value if the list is empty.
  template <std::ranges::random_access_range List>
  static std::ranges::range_value_t<List> Choice(const List& list);

  // The channels run from 0 to 255 here, not to 1.
  static platform::Color GetRandomColor();
  static platform::Color GetRandomColor(int32_t alpha);

  // Without bounds, the parts lie anywhere in the range of `int32_t`.
  static platform::Vector2 GetRandomVector2();
  static platform::Vector2 GetRandomVector2(float xMax, float yMax = 0);
  static platform::Vector2 GetRandomVector2(float xMin, float xMax, float yMin, float yMax);
  static platform::Vector3 GetRandomVector3();
  static platform::Vector3 GetRandomVector3(float xMax, float yMax = 0, float zMax = 0);
  static platform::Vector3 GetRandomVector3(float xMin, float xMax, float yMin, float yMax, float zMin,
                                            float zMax);
  static platform::Vector3 GetRandomNormalVector3();
  // On the level disc at height `y`. Every distance is as likely, so points crowd toward the middle.
  static platform::Vector3 GetRandomVector3InRangeCircle(float range, float y = 0);

 private:
  static void CheckRange(int32_t start, int32_t end, size_t count);
};

template <std::ranges::random_access_range List>
void RandomUtils::RandomList(List& list, int32_t start, int32_t end) {
  const size_t count = std::size(list);
  if (start == ListEdge) start = 0;
  if (end == ListEdge) end = static_cast<int32_t>(count);
  if (count == 0 || start >= end) return;
  CheckRange(start, end, count);
  for (size_t pass = 0; pass < 2 * count; ++pass) {
    const int32_t first = GetRandomInt(start, end);
    const int32_t second = GetRandomInt(start, end);
    if (first != second) std::ranges::swap(list[first], list[second]);
  }
}

template <std::ranges::random_access_range List>
std::ranges::range_value_t<List> RandomUtils::Choice(const List& list) {
  if (std::empty(list)) return {};
  return list[GetRandomInt(0, static_cast<int32_t>(std::size(list)))];
}

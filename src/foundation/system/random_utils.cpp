#include "foundation/system/random_utils.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "platform/core/clock.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/math/scalar.h"

using namespace platform;

namespace {
constexpr float FullTurn = 360;

struct SharedRandom {
  Random random = RandomUtils::CreateRandom();
};

// A draw just short of `bound` would round to it.
float DrawShortOf(float from, float bound) {
  const float drawn = RandomUtils::Shared().Float(from, bound);
  return drawn == bound ? std::nextafter(bound, from) : drawn;
}

float DrawInteger() { return static_cast<float>(RandomUtils::GetRandomInt(false)); }

float DrawAnySize() {
  const float size = DrawInteger();
  return size * RandomUtils::GetRandomFloat();
}

float DrawChannel() { return RandomUtils::GetRandomByte(); }

// The first index at which the weights add up to `mark`, or else the last.
template <class Weight, class Sum> int32_t IndexAt(std::span<const Weight> weights, Sum mark) {
  const auto last = static_cast<int32_t>(weights.size()) - 1;
  Sum sum = 0;
  for (int32_t index = 0; index < last; ++index) {
    sum += weights[index];
    if (sum >= mark) return index;
  }
  return last;
}
}  // namespace

Random& RandomUtils::Shared() { return Singleton<SharedRandom>().random; }

Random RandomUtils::CreateRandom() {
  const int64_t ticks = WallClock::Ticks(WallClock::LocalNow());
  return Random(static_cast<int32_t>(ticks | ticks >> 32));
}

void RandomUtils::GenerateNewRandomGenerator() { Shared() = CreateRandom(); }

int32_t RandomUtils::GetRandomInt(int32_t min, int32_t max) {
  return min < max ? Shared().Int(min, max) : max;
}

int32_t RandomUtils::GetRandomInt(int32_t max) { return max == 0 ? 0 : Shared().Int(0, max); }

float RandomUtils::GetRandomFloat(float min, float max) { return min < max ? DrawShortOf(min, max) : max; }

float RandomUtils::GetRandomFloat(float max) { return DrawShortOf(0, max); }

bool RandomUtils::GetRandomBoolean() { return GetRandomInt(2) != 0; }

uint8_t RandomUtils::GetRandomByte() { return static_cast<uint8_t>(GetRandomInt(UINT8_MAX + 1)); }

void RandomUtils::GetRandomBytes(std::span<char> bytes) { std::ranges::generate(bytes, GetRandomByte); }

std::vector<int32_t> RandomUtils::RandomSequence(int32_t min, int32_t max) {
  if (max < min) std::swap(min, max);
  const int64_t count = int64_t{max} - min + 1;
  if (count > INT32_MAX) throw Error("a sequence from {} to {} is too long", min, max);
  std::vector<int32_t> sequence(count);
  std::iota(sequence.begin(), sequence.end(), int64_t{min});  // `iota` counts one past `max`
  for (auto i = static_cast<int32_t>(count - 1); i > 0; --i) {
    std::swap(sequence[i], sequence[GetRandomInt(0, i + 1)]);
  }
  return sequence;
}

int32_t RandomUtils::WeightedRandom(std::span<const float> weights) {
  if (weights.empty()) return -1;
  return IndexAt(weights, GetRandomFloat(0, std::accumulate(weights.begin(), weights.end(), 0.0f)));
}

int32_t RandomUtils::WeightedRandom(std::span<const int32_t> weights) {
  if (weights.empty()) return -1;
  const int64_t bound = std::accumulate(weights.begin(), weights.end(), int64_t{0}) + 1;
  return IndexAt(weights, bound > 0 ? Shared().Below(bound) : bound);
}

Color RandomUtils::GetRandomColor() { return {DrawChannel(), DrawChannel(), DrawChannel(), DrawChannel()}; }

Color RandomUtils::GetRandomColor(int32_t alpha) {
  return {DrawChannel(), DrawChannel(), DrawChannel(), static_cast<float>(std::clamp(alpha, 0, UINT8_MAX))};
}

Vector2 RandomUtils::GetRandomVector2() { return {DrawAnySize(), DrawAnySize()}; }

Vector2 RandomUtils::GetRandomVector2(float xMax, float yMax) {
  return {GetRandomFloat(xMax), GetRandomFloat(yMax)};
}

Vector2 RandomUtils::GetRandomVector2(float xMin, float xMax, float yMin, float yMax) {
  return {GetRandomFloat(xMin, xMax), GetRandomFloat(yMin, yMax)};
}

Vector3 RandomUtils::GetRandomVector3() { return {DrawAnySize(), DrawAnySize(), DrawAnySize()}; }

Vector3 RandomUtils::GetRandomVector3(float xMax, float yMax, float zMax) {
  return {GetRandomFloat(xMax), GetRandomFloat(yMax), GetRandomFloat(zMax)};
}

Vector3 RandomUtils::GetRandomVector3(float xMin, float xMax, float yMin, float yMax, float zMin,
                                      float zMax) {
  return {GetRandomFloat(xMin, xMax), GetRandomFloat(yMin, yMax), GetRandomFloat(zMin, zMax)};
}

Vector3 RandomUtils::GetRandomNormalVector3() {
  return Unit(Vector3{DrawInteger(), DrawInteger(), DrawInteger()});
}

Vector3 RandomUtils::GetRandomVector3InRangeCircle(float range, float y) {
  const float radius = GetRandomFloat(0, range);
  const float angle = ToRadians(GetRandomFloat(0, FullTurn));
  return {radius * std::sin(angle), y, radius * std::cos(angle)};
}

void RandomUtils::CheckRange(int32_t start, int32_t end, size_t count) {
  if (start < 0 || static_cast<size_t>(end) > count) {
    throw Error("cannot shuffle from {} to {} in a list of {}", start, end, count);
  }
}

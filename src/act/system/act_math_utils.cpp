#include "act/system/act_math_utils.h"

#include <algorithm>
#include <numeric>

#include "platform/core/random.h"

namespace {
platform::Random& Engine() { return platform::Random::Engine(); }

// `draw` gives the place on the line of all weights, from 0 to their sum.
template <class Sum, class Weight> int32_t PickByWeight(std::span<const Weight> weights, const auto& draw) {
  const Sum place = draw(std::accumulate(weights.begin(), weights.end(), Sum{}));
  const auto last = static_cast<int32_t>(weights.size()) - 1;
  Sum passed{};
  for (int32_t i = 0; i < last; ++i) {
    passed += weights[i];
    if (passed >= place) return i;
  }
  return last;
}
}  // namespace

std::vector<int32_t> ACTMathUtils::RandomSequence(int32_t min, int32_t max) {
  if (max < min) std::swap(min, max);
  std::vector<int32_t> sequence(static_cast<size_t>(int64_t{max} - min + 1));
  std::iota(sequence.begin(), sequence.end(), min);
  for (size_t i = sequence.size(); --i > 0;) std::swap(sequence[i], sequence[Engine().Below(i + 1)]);
  return sequence;
}

int32_t ACTMathUtils::Random(int32_t min, int32_t max) { return Engine().Int(min, max); }

uint32_t ACTMathUtils::Random(uint32_t min, uint32_t max) {
  const auto [low, high] = std::minmax(min, max);
  return low + static_cast<uint32_t>(Engine().Below(high - low));
}

float ACTMathUtils::Random(float min, float max) { return Engine().Float(min, max); }

int32_t ACTMathUtils::WeightedRandom(std::span<const float> weights) {
  return PickByWeight<float>(weights, [](float sum) { return Engine().Float(0, sum); });
}

int32_t ACTMathUtils::WeightedRandom(std::span<const int32_t> weights) {
  return PickByWeight<int64_t>(weights, [](int64_t sum) { return Engine().Below(sum + 1); });
}

bool ACTMathUtils::SizesDiffer(float a, float b) {
  constexpr float Negligible = 0.000001f;
  return Abs(Abs(a) - Abs(b)) >= Negligible;
}

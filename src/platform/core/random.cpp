/*
 * Turns a 64-bit state into fractions and scales them to whole numbers or floats. Int goes through
 * Below, and Below and Float take one Draw each, even for an empty range. Draw uses up foretold
 * fractions first, which leave the state untouched, and then generates its own.
 */
#include "platform/core/random.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct EngineRandom {
  Random random{static_cast<uint64_t>(std::chrono::system_clock::now().time_since_epoch().count())};
};

// SplitMix64. The standard's distributions differ from library to library.
uint64_t NextBits(uint64_t& state) {
  uint64_t bits = state += 0x9E3779B97F4A7C15;
  bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
  return bits ^ bits >> 31;
}
}  // namespace

Random& Random::Engine() { return Singleton<EngineRandom>().random; }

int32_t Random::Int(int32_t begin, int32_t end) {
  // Taken in 64 bits, since the distance between two int32_t values may not fit in 32. Int(5, 2)
  // gets 0 to 2 steps and gives 5, 4 or 3.
  const int64_t steps = Below(std::abs(int64_t{end} - begin));
  return static_cast<int32_t>(end < begin ? begin - steps : begin + steps);
}

int64_t Random::Below(int64_t count) {
  const int64_t last = std::max<int64_t>(count - 1, 0);
  // A foretold fraction of 1 would reach the count itself: for a count of 6 it gives 6, which is
  // cut to 5.
  return std::min(static_cast<int64_t>(Draw() * static_cast<double>(count)), last);
}

float Random::Float(float from, float to) {
  return static_cast<float>(std::lerp(double{from}, double{to}, Draw()));
}

void Random::Foretell(std::vector<double> fractions) {
  foretold = std::move(fractions);
  std::ranges::reverse(foretold);
}

double Random::Draw() {
  ++drawsUsed;
  // The top 53 bits, as many as a double holds exactly, over 2^53: from 0 to just below 1.
  if (foretold.empty()) return std::ldexp(static_cast<double>(NextBits(state) >> 11), -53);
  const double fraction = foretold.back();
  foretold.pop_back();
  return std::clamp(fraction, 0.0, 1.0);
}
}  // namespace platform

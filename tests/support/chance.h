#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "platform/core/random.h"
#include "support/rounds.h"

namespace test {
// Draws of the engine, for tests that do random deeds.
inline int Below(size_t end) { return platform::Random::Engine().Int(0, static_cast<int>(end)); }
inline bool OneIn(int count) { return Below(count) == 0; }

// Whether that log line is one of those that random deeds may cost.
inline bool HasOneOf(std::string_view line, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [&](std::string_view text) { return line.find(text) != line.npos; });
}

// Plays one seed after the other until one fails, and tells which. `FIRST_SEED` in the environment begins
// there.
template <class Play> void PlaySeeds(const char* variable, int inEveryRun, Play play) {
  const int first = Rounds("FIRST_SEED", 1), end = first + Rounds(variable, inEveryRun);
  for (int seed = first; seed < end && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE(fmt::format("seed {}", seed));
    play(seed);
  }
}
}  // namespace test

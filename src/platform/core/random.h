#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace platform {
// A generator that gives the same numbers for the same seed on every machine. Not for secrets.
class Random {
 public:
  // The platform's own, apart from the game's. Its seed comes from the clock until somebody sets one.
  static Random& Engine();

  explicit Random(uint64_t seed) : state(seed) {}
  void Seed(uint64_t seed) { state = seed; }

  // `end` is excluded, unless it equals `begin`. It may lie below `begin`.
  int32_t Int(int32_t begin, int32_t end);
  // From 0 to `count` - 1; 0 for a count of 0. It is exact up to 2^53.
  int64_t Below(int64_t count);
  // Both ends are included.
  float Float(float from, float to);

  // The next draws land at these fractions of their ranges, 0 to 1. After them the generator goes on.
  void Foretell(std::vector<double> fractions);
  size_t DrawsUsed() const { return drawsUsed; }

 private:
  double Draw();

  uint64_t state;
  std::vector<double> foretold;  // the next one is the last
  size_t drawsUsed = 0;
};
}  // namespace platform

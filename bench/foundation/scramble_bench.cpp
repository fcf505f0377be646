/*
 * Measures how fast BitCryto decodes a megabyte, for keys of 8 and of 19 numbers, against a plain
 * memcpy of the same size. Both loops pass their buffer to DoNotOptimize, so that the work is not
 * dropped as unused.
 */
#include <array>
#include <cstring>
#include <numeric>
#include <string>

#include "foundation/crypto/bit_cryto.h"
#include "support/comparison.h"

namespace {
constexpr size_t Megabyte = 1 << 20;

template <size_t KeyLength> void Unscramble(benchmark::State& state) {
  std::array<int16_t, KeyLength> key;
  // Fills the key with 1, 2, 3 and so on, so each position has another value.
  std::iota(key.begin(), key.end(), 1);
  BitCryto scrambler(key);
  std::string bytes(Megabyte, 'a');
  for (auto _ : state) {
    // Works in place, so each pass starts from the bytes that the one before has left.
    scrambler.Decode(bytes);
    benchmark::DoNotOptimize(bytes.data());
  }
}

void Copy(benchmark::State& state) {
  const std::string source(Megabyte, 'a');
  // Filling the target touches its memory beforehand, so the first copy does not pay for that.
  std::string target(Megabyte, 'b');
  for (auto _ : state) {
    std::memcpy(target.data(), source.data(), Megabyte);
    benchmark::DoNotOptimize(target.data());
  }
}

const bench::Row PackageKey({.name = "scramble_8",
                             .measured = Unscramble<8>,
                             .atMost = 2,
                             .baseline = Copy,
                             .baselineText = "memcpy of 1 MB"});
const bench::Row WireKey({.name = "scramble_19",
                          .measured = Unscramble<19>,
                          .atMost = 2,
                          .baseline = Copy,
                          .baselineText = "memcpy of 1 MB"});
}  // namespace

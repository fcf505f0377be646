#pragma once

#include <benchmark/benchmark.h>

#include <string_view>
#include <vector>

namespace bench {
// Sets up, then does the work once in each turn of `for (auto _ : state)`. A measurement calls it many times.
using Function = void (*)(benchmark::State&);

struct Comparison {
  std::string_view name;
  Function measured;
  double atMost;  // times the baseline
  Function baseline;
  std::string_view baselineText;
};

// Gives a comparison its row in the table:
//   const bench::Row EventRaise({.name = "event_raise", .measured = RaiseEvent, .atMost = 2, ...});
class Row {
 public:
  explicit Row(const Comparison& comparison) { All().push_back(comparison); }

  static std::vector<Comparison>& All() {
    static std::vector<Comparison> all;
    return all;
  }
};
}  // namespace bench

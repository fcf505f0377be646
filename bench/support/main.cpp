// bench [PATTERN]: the table of the comparisons. A ratio above its bound is marked, but fails nothing.

#include <fmt/core.h>
#include <fnmatch.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "platform/core/error.h"
#include "support/measure.h"

namespace bench {
namespace {
// The first column takes two arguments, the text and its width. The bound has no number format,
// because the heading passes a word there.
constexpr std::string_view Columns = "{:<{}}  {:>9}  {:>6} {:<4}  {:>5}  {}\n";

std::vector<Comparison> Matching(std::string_view pattern) {
  // The pattern may match anywhere in the name: "late" finds late_scene and late_arrival, and an
  // empty pattern finds all.
  const std::string wildcards = fmt::format("*{}*", pattern);
  std::vector<Comparison> comparisons = Row::All();
  std::erase_if(comparisons, [&](const Comparison& comparison) {
    return fnmatch(wildcards.c_str(), std::string(comparison.name).c_str(), 0) != 0;
  });
  if (comparisons.empty()) throw platform::Error("No benchmark matches '{}'.", pattern);
  // Rows register themselves from several source files, whose order of initialisation is not
  // fixed, so sorting gives a steady table.
  std::ranges::sort(comparisons, {}, &Comparison::name);
  return comparisons;
}

std::string TimeText(double seconds) {
  if (seconds < 1e-6) return fmt::format("{:.1f} ns", seconds * 1e9);
  if (seconds < 1e-3) return fmt::format("{:.1f} us", seconds * 1e6);
  return fmt::format("{:.1f} ms", seconds * 1e3);
}

void PrintTable(const std::vector<Comparison>& comparisons) {
  size_t nameWidth = 0;
  for (const Comparison& comparison : comparisons) nameWidth = std::max(nameWidth, comparison.name.size());

  fmt::print(Columns, "name", nameWidth, "time", "ratio", "", "bound", "baseline");
  for (const Comparison& comparison : comparisons) {
    // A measurement takes seconds, so the rows that are ready are shown before it starts.
    std::fflush(stdout);
    const Times times = Measure(comparison);
    const double ratio = times.GetRatio();
    // The unrounded ratio is compared: 2.004 against a bound of 2 is printed as 2.00 and still
    // marked.
    fmt::print(Columns, comparison.name, nameWidth, TimeText(times.measured), fmt::format("{:.2f}", ratio),
               ratio > comparison.atMost ? "OVER" : "", comparison.atMost, comparison.baselineText);
  }
}
}  // namespace
}  // namespace bench

int main(int count, char** arguments) try {
  bench::PrintTable(bench::Matching(count > 1 ? arguments[1] : ""));
  return EXIT_SUCCESS;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return EXIT_FAILURE;
}

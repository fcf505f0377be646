/*
 * Runs the two sides of a comparison through Google Benchmark in turn and picks one pair of times.
 * SecondsPerTurn registers a single function, runs it and reads the outcome from LastRun, which
 * stores the result where a usual reporter would print it.
 */
#include "support/measure.h"

#include <algorithm>
#include <chrono>
#include <vector>

#include "platform/core/error.h"

namespace bench {
namespace {
constexpr std::chrono::seconds TimePerComparison{2};
constexpr double SecondsPerRun = 0.005;  // short enough to fit between two interruptions
constexpr size_t LeastRuns = 5;

struct LastRun : benchmark::BenchmarkReporter {
  bool ReportContext(const Context&) override { return true; }
  void ReportRuns(const std::vector<Run>& runs) override { run = runs.front(); }

  Run run;
};

double SecondsPerTurn(Function function) {
  // Without this, the sides registered earlier would run again too.
  benchmark::ClearRegisteredBenchmarks();
  benchmark::RegisterBenchmark("side", function)->MinTime(SecondsPerRun)->UseRealTime();
  LastRun last;
  benchmark::RunSpecifiedBenchmarks(&last);
  if (last.run.error_occurred) throw platform::Error("{}", last.run.error_message);
  return last.run.real_accumulated_time / static_cast<double>(last.run.iterations);
}
}  // namespace

Times Measure(const Comparison& comparison) {
  using Clock = std::chrono::steady_clock;
  const Clock::time_point end = Clock::now() + TimePerComparison;
  std::vector<Times> pairs;
  while (pairs.size() < LeastRuns || Clock::now() < end)
    pairs.push_back({SecondsPerTurn(comparison.measured), SecondsPerTurn(comparison.baseline)});
  // With five pairs this is the third; with an even number it is the upper of the middle two.
  const auto middle = pairs.begin() + std::ssize(pairs) / 2;
  std::ranges::nth_element(pairs, middle, {}, &Times::GetRatio);
  return *middle;
}
}  // namespace bench

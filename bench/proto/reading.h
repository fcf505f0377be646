#pragma once

#include <benchmark/benchmark.h>

#include <string>

namespace bench {
// One turn comes before the clock starts. The allocator tidies up freed blocks only when it is next asked,
// and each side is to pay for its own.
void TimeReading(benchmark::State& state, auto read) {
  read();
  for (auto _ : state) read();
}

// Reads into a new message in each turn, without an arena. Like our reader, the library doesn't ask for
// required fields here.
template <class Message> void ReadByLibrary(benchmark::State& state, const std::string& bytes) {
  if (!Message().ParseFromString(bytes)) return state.SkipWithError("The library refuses our bytes.");
  TimeReading(state, [&] { benchmark::DoNotOptimize(Message().ParsePartialFromString(bytes)); });
}
}  // namespace bench

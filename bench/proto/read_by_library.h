#pragma once

#include <benchmark/benchmark.h>

#include <string>

namespace bench {
// Into a new message in each turn, without an arena. Like our reader, it doesn't ask for required fields.
template <class Message> void ReadByLibrary(benchmark::State& state, const std::string& bytes) {
  for (auto _ : state) {
    Message message;
    if (!message.ParsePartialFromString(bytes)) return state.SkipWithError("The library refuses our bytes.");
    benchmark::DoNotOptimize(message);
  }
}
}  // namespace bench

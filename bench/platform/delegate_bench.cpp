/*
 * Times a call through a Delegate against one through a std::function, both ending in
 * Counter::Add. CallAgainAndAgain runs the same loop for either, on its own copy of the callback.
 */
#include <functional>

#include "platform/core/delegate.h"
#include "support/comparison.h"

namespace platform {
namespace {
struct Counter : Object {
  // Unsigned, so that the sum may wrap over a long run without undefined behaviour.
  void Add(int amount) { sum += static_cast<unsigned>(amount); }
  unsigned sum = 0;
};

template <class Callback> void CallAgainAndAgain(benchmark::State& state, Callback callback) {
  for (auto _ : state) {
    // Makes the compiler treat the callback as changed, so it can't put Add in place of the call.
    benchmark::DoNotOptimize(callback);
    callback(1);
  }
}

void CallDelegate(benchmark::State& state) {
  Counter counter;
  CallAgainAndAgain(state, Delegate<void(int)>::Of<&Counter::Add>(&counter));
}

void CallFunction(benchmark::State& state) {
  Counter counter;
  CallAgainAndAgain(state, std::function<void(int)>([&](int amount) { counter.Add(amount); }));
}

const bench::Row DelegateCall({.name = "delegate_call",
                               .measured = CallDelegate,
                               .atMost = 2,
                               .baseline = CallFunction,
                               .baselineText = "a std::function that calls the same method"});
}  // namespace
}  // namespace platform

/*
 * Times 10,000 timers added to TimerHeap and fired by one Tick, against pushing the same delays
 * into a priority queue and popping it empty. A Bell counts the calls on both sides.
 */
#include <functional>
#include <queue>

#include "foundation/time/timer_heap.h"
#include "platform/core/clock.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr uint32_t TimerCount = 10'000;
// 7919 shares no factor with 1000, so 1,000 timers in a row get each delay from 0 to 999 once:
// timer 1 gets 919, timer 2 gets 838.
constexpr uint32_t SpanMs = 1000;

// Scattered over the span, ten to a millisecond.
constexpr uint32_t DelayOf(uint32_t timer) { return timer * 7919 % SpanMs; }

struct Bell : Object {
  void Ring() { ++rings; }
  unsigned rings = 0;
};

void AddAndFire(benchmark::State& state) {
  const bench::World world;
  Bell bell;
  TimerHeap::Tick();
  for (auto _ : state) {
    for (uint32_t timer = 0; timer < TimerCount; ++timer)
      TimerHeap::AddTimer(DelayOf(timer), 0, Action<>::Of<&Bell::Ring>(&bell));
    // The longest delay is 999 ms, so a whole span makes each timer due for the one Tick.
    RunningClock::Spend(SpanMs / 1000.0);
    TimerHeap::Tick();
  }
}

struct PlainTimer {
  // std::priority_queue serves its largest element, so the test is turned round: a timer due at 9
  // counts as less than one due at 5, and 5 comes out first.
  bool operator<(const PlainTimer& other) const { return due > other.due; }

  uint64_t due;
  std::function<void()> action;
};

void PushAndPop(benchmark::State& state) {
  Bell bell;
  std::priority_queue<PlainTimer> queue;
  for (auto _ : state) {
    for (uint32_t timer = 0; timer < TimerCount; ++timer)
      queue.push({DelayOf(timer), [&bell] { bell.Ring(); }});
    for (; !queue.empty(); queue.pop()) queue.top().action();
  }
}

const bench::Row Timers({.name = "timers",
                         .measured = AddAndFire,
                         .atMost = 3,
                         .baseline = PushAndPop,
                         .baselineText = "a std::priority_queue of 10,000 due times and std::functions"});
}  // namespace

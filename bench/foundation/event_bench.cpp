/*
 * Measures one event sent through EventDispatcher to ten listeners while fifty event names are
 * registered. The yardstick does the same by hand, with a look-up by name in an unordered_map and
 * a call of each std::function in its list.
 */
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/events/event_dispatcher.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
constexpr int Listeners = 10;
constexpr int Names = 50;  // about as many as a running client has

struct Counter : platform::Object {
  void Count(int number) { sum += number; }
  // Unsigned, because the sum may wrap around in a long run, and overflow of a signed number would
  // be undefined.
  unsigned sum = 0;
};

std::string NameOf(int number) { return "OtherEntityPosSync" + std::to_string(number); }

void TriggerBus(benchmark::State& state) {
  const bench::World world;
  // Declared after the world, so the counters are destroyed first, while the world still exists.
  Counter counters[Listeners];
  for (int i = 0; i < Names; ++i) {
    for (Counter& counter : counters) EventDispatcher::AddEventListener<&Counter::Count>(NameOf(i), &counter);
  }
  const std::string name = NameOf(0);
  for (auto _ : state) EventDispatcher::TriggerEvent(name, 1);
}

void LookUpAndCall(benchmark::State& state) {
  Counter counters[Listeners];
  std::unordered_map<std::string, std::vector<std::function<void(int)>>> lists;
  for (int i = 0; i < Names; ++i) {
    for (Counter& counter : counters) {
      // The functions refer to the counters, which are declared before the lists and so outlive
      // them.
      lists[NameOf(i)].emplace_back([&counter](int number) { counter.Count(number); });
    }
  }
  const std::string name = NameOf(0);
  for (auto _ : state) {
    for (const auto& function : lists.find(name)->second) function(1);
  }
}

const bench::Row BusTrigger({.name = "bus_trigger",
                             .measured = TriggerBus,
                             .atMost = 2,
                             .baseline = LookUpAndCall,
                             .baselineText = "a look-up in an unordered_map and ten std::functions"});
}  // namespace

/*
 * Times removal by key from an OrderedMap against erasing by index from a vector of pairs. Both
 * start with 1,000 entries, and each pass takes out the middle one and adds its key again, so the
 * size is the same at the start of each pass.
 */
#include <string>
#include <utility>
#include <vector>

#include "platform/data/ordered_map.h"
#include "support/comparison.h"

namespace {
constexpr int Count = 1000;

std::string KeyOf(int number) { return "attribute_" + std::to_string(number); }

void RemoveFromMap(benchmark::State& state) {
  platform::OrderedMap<std::string, int> map;
  for (int i = 0; i < Count; ++i) map.Add(KeyOf(i), i);
  for (auto _ : state) {
    const std::string middle = (map.begin() + Count / 2)->first;
    map.Remove(middle);
    map.Add(middle, 0);
  }
}

void RemoveFromVector(benchmark::State& state) {
  std::vector<std::pair<std::string, int>> pairs;
  for (int i = 0; i < Count; ++i) pairs.emplace_back(KeyOf(i), i);
  for (auto _ : state) {
    // A copy, since erase overwrites the pair at that place. The first pass moves attribute_500 to
    // the end, the next attribute_501.
    const std::string middle = pairs[Count / 2].first;
    pairs.erase(pairs.begin() + Count / 2);
    pairs.emplace_back(middle, 0);
  }
}

const bench::Row MapRemove({.name = "map_remove",
                            .measured = RemoveFromMap,
                            .atMost = 2,
                            .baseline = RemoveFromVector,
                            .baselineText = "the same on a std::vector of pairs, by place"});
}  // namespace

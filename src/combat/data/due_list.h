#pragma once

#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <utility>
#include <vector>

// What is still to happen, and when, on a clock of its owner. Whatever is due leaves the list before it takes
// effect, so that may change the list, or end its owner. `Comes` compares its time with the present one.
template <class Thing, class Comes = std::less_equal<>> class DueList {
 public:
  void Add(double time, Thing thing) {
    entries.push_back({time, std::move(thing)});
    next = std::min(next, time);
  }
  void Clear() {
    entries.clear();
    next = Never;
  }
  bool IsEmpty() const { return entries.empty(); }

  bool IsDue(double now) const { return Comes()(next, now); }
  // Things that are due come in the order in which they were added.
  std::optional<Thing> TakeDue(double now) {
    if (!IsDue(now)) return {};
    const auto first = std::ranges::find_if(
        entries, [now](double time) { return Comes()(time, now); }, &Entry::time);
    if (first == entries.end()) return {};
    std::optional<Thing> taken = std::move(first->thing);
    entries.erase(first);
    next = Never;
    for (const Entry& entry : entries) next = std::min(next, entry.time);
    return taken;
  }

 private:
  static constexpr double Never = std::numeric_limits<double>::infinity();
  struct Entry {
    double time;
    Thing thing;
  };
  double next = Never;  // the first time of all. Most frames look at nothing else
  std::vector<Entry> entries;
};

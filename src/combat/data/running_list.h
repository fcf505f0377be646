#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <vector>

// Owns what runs for a creature, such as its casts, in the order in which they began. Whoever is visited may
// add others, take anybody out, himself included, and begin another walk.
template <class T> class RunningList {
 public:
  T& Add(std::unique_ptr<T> one) {
    entries.push_back({++lastNumber, std::move(one)});
    return *entries.back().one;
  }
  // Null if `one` has left already.
  std::unique_ptr<T> Take(const T& one) {
    const auto place = std::ranges::find(entries, &one, &Entry::Get);
    if (place == entries.end()) return nullptr;
    std::unique_ptr<T> taken = std::move(place->one);
    entries.erase(place);
    return taken;
  }
  size_t Count() const { return entries.size(); }
  // The first of them, or null.
  template <class Filter> T* Find(const Filter& filter) const {
    const auto place =
        std::ranges::find_if(entries, [&](const Entry& entry) { return std::invoke(filter, *entry.one); });
    return place == entries.end() ? nullptr : place->Get();
  }

  // Visit all who are in the list now, from the first one on or from the last, unless they have left when
  // their turn comes.
  template <class Visit> void Walk(const Visit& visit) const {
    const uint64_t end = lastNumber;
    for (uint64_t turn = 0; turn < end;) {
      const auto next = std::ranges::upper_bound(entries, turn, {}, &Entry::number);
      if (next == entries.end() || next->number > end) return;
      turn = next->number;
      std::invoke(visit, *next->one);
    }
  }
  template <class Visit> void WalkBack(const Visit& visit) const {
    for (uint64_t turn = lastNumber + 1;;) {
      const auto end = std::ranges::lower_bound(entries, turn, {}, &Entry::number);
      if (end == entries.begin()) return;
      const Entry& next = *std::prev(end);
      turn = next.number;
      std::invoke(visit, *next.one);
    }
  }

 private:
  struct Entry {
    T* Get() const { return one.get(); }

    uint64_t number;  // nobody else ever gets it
    std::unique_ptr<T> one;
  };
  std::vector<Entry> entries;
  uint64_t lastNumber = 0;
};

#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace platform {
// A map that is walked in the order in which its keys came. Adding or removing an entry ends all pointers and
// iterators. `T` may still be incomplete where the map is declared.
template <class Key, class T> class OrderedMap {
 public:
  using key_type = Key;
  using mapped_type = T;
  using value_type = std::pair<Key, T>;
  using const_iterator = typename std::vector<value_type>::const_iterator;
  using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> list) {
    entries.reserve(list.size());
    Reindex();
    for (const auto& [key, value] : list) Set(key, value);
  }
  OrderedMap(const OrderedMap& other) : entries(other.entries) { Reindex(); }
  OrderedMap(OrderedMap&&) noexcept = default;
  // By value, because the other map may lie inside one of this map's values.
  OrderedMap& operator=(OrderedMap other) noexcept {
    entries.swap(other.entries);
    slots.swap(other.slots);
    return *this;
  }

  const T* Find(KeyView key) const {
    const int32_t place = PlaceOf(key);
    return place == Nowhere ? nullptr : &entries[place].second;
  }
  T* Find(KeyView key) { return const_cast<T*>(std::as_const(*this).Find(key)); }
  bool Contains(KeyView key) const { return PlaceOf(key) != Nowhere; }
  size_t Count() const { return entries.size(); }
  bool IsEmpty() const { return entries.empty(); }

  // False if the key is there already; then its value stays.
  bool Add(KeyView key, T value) {
    if (Contains(key)) return false;
    Append(key, std::move(value));
    return true;
  }
  // A key that is there already keeps its place.
  void Set(KeyView key, T value) {
    if (T* present = Find(key)) {
      *present = std::move(value);
    } else {
      Append(key, std::move(value));
    }
  }
  // The others keep their order, which takes time in proportion to their count.
  bool Remove(KeyView key) {
    const int32_t place = PlaceOf(key);
    if (place == Nowhere) return false;
    if (slots) Unindex(place);
    entries.erase(entries.begin() + place);
    return true;
  }
  // Keeps the memory for the next entries.
  void Clear() {
    entries.clear();
    if (slots) std::fill_n(slots.get(), SlotCount(), Nowhere);
  }

  const_iterator begin() const { return entries.begin(); }
  const_iterator end() const { return entries.end(); }

  // The order counts.
  bool operator==(const OrderedMap& other) const { return entries == other.entries; }

 private:
  static constexpr int32_t Nowhere = -1;
  static constexpr size_t MaxUnindexedCount = 8;

  int32_t PlaceOf(KeyView key) const {
    if (slots) return slots[SlotOf(key)];
    for (size_t place = 0; place < Count(); ++place) {
      if (entries[place].first == key) return static_cast<int32_t>(place);
    }
    return Nowhere;
  }
  // The slot that holds the key's place, or the free one that would.
  size_t SlotOf(KeyView key) const {
    // A number is its own hash, and ids often differ in a few high digits only: the factor spreads them.
    constexpr uint64_t GoldenRatio = 0x9E3779B97F4A7C15;
    const uint64_t mask = SlotCount() - 1;
    size_t slot = (std::hash<std::remove_cvref_t<KeyView>>()(key) * GoldenRatio) >> std::countl_zero(mask);
    while (slots[slot] != Nowhere && entries[slots[slot]].first != key) slot = (slot + 1) & mask;
    return slot;
  }
  size_t SlotCount() const {
    return entries.capacity() > MaxUnindexedCount ? 2 * std::bit_ceil(entries.capacity()) : 0;
  }

  void Append(KeyView key, T&& value) {
    const size_t oldCapacity = entries.capacity();
    entries.emplace_back(key, std::move(value));
    if (entries.capacity() != oldCapacity) {
      Reindex();
    } else if (slots) {
      Index(Count() - 1);
    }
  }
  void Reindex() {
    slots.reset();
    if (!SlotCount()) return;
    slots = std::make_unique_for_overwrite<int32_t[]>(SlotCount());
    std::fill_n(slots.get(), SlotCount(), Nowhere);
    for (size_t place = 0; place < Count(); ++place) Index(place);
  }
  void Index(size_t place) { slots[SlotOf(entries[place].first)] = static_cast<int32_t>(place); }
  void Unindex(int32_t place) {
    const uint64_t mask = SlotCount() - 1;
    size_t slot = SlotOf(entries[place].first);
    slots[slot] = Nowhere;
    // The next ones may have found this slot taken. They look again.
    while (slots[slot = (slot + 1) & mask] != Nowhere) Index(std::exchange(slots[slot], Nowhere));
    // Works on four slots at a time, which the processor does at once.
    for (size_t first = 0; first <= mask; first += 4) {
      for (size_t i = 0; i < 4; ++i) slots[first + i] -= slots[first + i] > place;
    }
  }

  std::vector<value_type> entries;
  // Places in `entries` by hash, at most half full. Their count follows the capacity; a small map has none.
  std::unique_ptr<int32_t[]> slots;
};
}  // namespace platform

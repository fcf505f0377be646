#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "foundation/time/locked_event.h"

template <class V> struct KeyedPriorityQueueHeadChangedEventArgs {
  V OldFirstElement;
  V NewFirstElement;
};

// A binary heap whose entries can be taken out by their key. The lowest priority value comes first. `V()`
// stands for "none". It has no lock of its own.
//
// Equal priorities do not keep the order of adding: A, B, C come out as C, A, B. The order of the game's
// timers hangs on each move made here, so a standard heap is no substitute.
template <class K, class V, class P> class KeyedPriorityQueue {
 public:
  using HeadChange = KeyedPriorityQueueHeadChangedEventArgs<V>;

  void Enqueue(K key, V value, P priority) {
    const std::optional<V> oldFirst = FirstIfHeard();
    heap.emplace_back();
    SiftUp(LastSlot(), {std::move(key), std::move(value), std::move(priority)});
    if (oldFirst) TellOfFirst(*oldFirst);
  }

  const V& Peek() const { return heap[Count() > 0 ? Root : Placeholder].value; }

  // Takes the first value. Listeners hear of the new first element, but of no old one.
  V Dequeue() {
    if (Count() == 0) return V();
    V value = TakeOut(Root);
    if (FirstElementChanged.IsHeard()) TellOfFirst(V());
    return value;
  }

  // Takes time in proportion to the count.
  V Remove(const K& key) {
    size_t slot = Root;
    while (slot <= LastSlot() && heap[slot].key != key) ++slot;
    if (slot > LastSlot()) return V();
    const std::optional<V> oldFirst = FirstIfHeard();
    V value = TakeOut(slot);
    if (oldFirst) TellOfFirst(*oldFirst);
    return value;
  }

  // Tells no listener.
  void Clear() { heap.resize(Root); }

  int32_t Count() const { return static_cast<int32_t>(LastSlot()); }
  // In the order of the heap, not sorted.
  std::vector<K> Keys() const { return Column(&HeapNode::key); }
  std::vector<V> Values() const { return Column(&HeapNode::value); }

  // A value that `match` accepts and whose priority is at least as high: parents first, left before right.
  template <class Match> V FindByPriority(const P& priority, const Match& match) const {
    return Search(Root, priority, match);
  }

  // Equal counts as higher.
  static bool IsHigher(const P& first, const P& second) { return !(second < first); }

  foundation::LockedEvent<const HeadChange&> FirstElementChanged;

 private:
  struct HeapNode {
    K key{};
    V value{};
    P priority{};
  };

  // Slot 0 holds no entry, so that the children of slot i are 2i and 2i + 1.
  static constexpr size_t Placeholder = 0;
  static constexpr size_t Root = 1;
  size_t LastSlot() const { return heap.size() - 1; }

  // The last node fills the gap.
  V TakeOut(size_t slot) {
    V value = std::move(heap[slot].value);
    HeapNode last = std::move(heap.back());
    heap.pop_back();
    if (slot > LastSlot()) return value;

    const size_t hole = SinkHole(slot, last.priority);
    if (hole == slot) {
      SiftUp(hole, std::move(last));
    } else {
      heap[hole] = std::move(last);
    }
    return value;
  }

  void SiftUp(size_t hole, HeapNode&& node) {
    for (; hole > Root && IsHigher(node.priority, heap[hole / 2].priority); hole /= 2)
      heap[hole] = std::move(heap[hole / 2]);
    heap[hole] = std::move(node);
  }

  // Moves up all that goes before `priority`, and gives the slot that is then free.
  size_t SinkHole(size_t hole, const P& priority) {
    const size_t last = LastSlot();
    for (size_t child = 2 * hole; child <= last; child = 2 * hole) {
      if (child < last && IsHigher(heap[child + 1].priority, heap[child].priority)) ++child;
      if (!IsHigher(heap[child].priority, priority)) break;
      heap[hole] = std::move(heap[child]);
      hole = child;
    }
    return hole;
  }

  template <class Match> V Search(size_t slot, const P& priority, const Match& match) const {
    if (slot > LastSlot() || !IsHigher(heap[slot].priority, priority)) return V();
    if (const V& value = heap[slot].value; value != V() && match(value)) return value;
    V left = Search(2 * slot, priority, match);
    return left != V() ? left : Search(2 * slot + 1, priority, match);
  }

  template <class Field> std::vector<Field> Column(Field HeapNode::*field) const {
    std::vector<Field> column;
    column.reserve(LastSlot());
    for (size_t slot = Root; slot <= LastSlot(); ++slot) column.push_back(heap[slot].*field);
    return column;
  }

  std::optional<V> FirstIfHeard() const {
    return FirstElementChanged.IsHeard() ? std::optional<V>(Peek()) : std::nullopt;
  }
  void TellOfFirst(const V& oldFirst) const {
    if (Peek() != oldFirst) FirstElementChanged.Raise({oldFirst, Peek()});
  }

  std::vector<HeapNode> heap = std::vector<HeapNode>(Root);
};

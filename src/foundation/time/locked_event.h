#pragma once

#include <algorithm>
#include <atomic>
#include <mutex>
#include <utility>
#include <vector>

#include "platform/core/delegate.h"

namespace foundation {
// An event that any thread may join and leave. Its listeners run on the thread that raises it, outside the
// lock and in the order of adding; an exception of one goes to that thread.
template <class... Args> class LockedEvent {
 public:
  using Listener = platform::Action<Args...>;

  void Add(Listener listener) {
    const std::lock_guard lock(mutex);
    listeners.push_back(std::move(listener));
    isHeard = true;
  }

  // Of several equal listeners the youngest goes.
  void Remove(const Listener& listener) {
    Listener leaver;  // outlives the lock
    const std::lock_guard lock(mutex);
    const auto found = std::find(listeners.rbegin(), listeners.rend(), listener);
    if (found == listeners.rend()) return;
    leaver = std::move(*found);
    listeners.erase(std::prev(found.base()));
    isHeard = !listeners.empty();
  }

  // Takes no lock, so that an event without listeners costs next to nothing.
  bool IsHeard() const { return isHeard; }

  void Raise(Args... args) const {
    for (const Listener& listener : Snapshot()) listener(args...);
  }

 private:
  std::vector<Listener> Snapshot() const {
    const std::lock_guard lock(mutex);
    return listeners;
  }

  mutable std::mutex mutex;
  std::vector<Listener> listeners;
  std::atomic<bool> isHeard = false;
};
}  // namespace foundation

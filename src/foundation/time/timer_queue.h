#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>

#include "foundation/time/keyed_priority_queue.h"
#include "foundation/time/timer_data.h"

namespace foundation {
// Timers on a clock of whole milliseconds that its owner moves. No timer runs or is freed under the lock:
// both its action and the destructors of what it has captured may add and delete timers.
class TimerQueue {
 public:
  // Shared, because a repeating timer may be deleted while it runs.
  using Timer = std::shared_ptr<AbsTimerData>;

  // Any thread.
  uint32_t Add(uint32_t start, int32_t interval, Timer timer);
  void Delete(uint32_t timerId);
  uint64_t Now() const { return now; }

  // Main thread only.
  void AdvanceTo(uint64_t time);
  void Reset();

 private:
  Timer TakeDue();

  std::atomic<uint64_t> now = 0;
  std::mutex mutex;
  uint32_t lastId = 0;
  KeyedPriorityQueue<uint32_t, Timer, uint64_t> queue;
};
}  // namespace foundation

#include "foundation/time/timer_queue.h"

#include <utility>
#include <vector>

namespace foundation {
namespace {
// In milliseconds: 32 days, so that a timer can wait for the end of a month. A delay below 0, as scripts may
// reckon one, comes as a larger number, and is none.
constexpr uint32_t LongestDelay = 32u * 24 * 3'600'000;
}  // namespace

uint32_t TimerQueue::Add(uint32_t start, int32_t interval, Timer timer) {
  // The extra millisecond keeps a timer out of the tick in which it is added.
  const uint64_t due = now + 1 + (start <= LongestDelay ? start : 0);
  timer->NInterval = interval;
  timer->UnNextTick = due;

  const std::lock_guard lock(mutex);
  timer->NTimerId = ++lastId;
  queue.Enqueue(lastId, std::move(timer), due);
  return lastId;
}

void TimerQueue::Delete(uint32_t timerId) {
  Timer deleted;  // outlives the lock
  const std::lock_guard lock(mutex);
  deleted = queue.Remove(timerId);
}

void TimerQueue::AdvanceTo(uint64_t time) {
  now = time;
  while (const Timer timer = TakeDue()) timer->DoAction();
}

void TimerQueue::Reset() {
  now = 0;
  std::vector<Timer> dropped;  // outlives the lock
  const std::lock_guard lock(mutex);
  lastId = 0;
  dropped = queue.Values();
  queue.Clear();
}

// A repeating timer is back in the queue before it runs, so that its action can delete it.
TimerQueue::Timer TimerQueue::TakeDue() {
  const std::lock_guard lock(mutex);
  if (queue.Count() == 0 || queue.Peek()->UnNextTick > now) return nullptr;

  Timer timer = queue.Dequeue();
  if (timer->NInterval > 0 && !timer->IsTargetGone()) {
    timer->UnNextTick += timer->NInterval;
    queue.Enqueue(timer->NTimerId, timer, timer->UnNextTick);
  }
  return timer;
}
}  // namespace foundation

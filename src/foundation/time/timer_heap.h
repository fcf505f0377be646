#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "foundation/time/timer_queue.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

namespace foundation {
// What the two heaps have in common. Each has timers and ids of its own. Times are milliseconds.
template <class Heap> class Timers {
 public:
  // Any thread. The handler runs on the main thread once the clock has moved on by more than `start`. With an
  // `interval` above 0 it then runs once for each interval, however late the ticks come. Timers that are due
  // together do not fire in the order of adding.
  //
  // The timer keeps copies of the arguments, also of the text of a view; what a pointer or a span shows must
  // outlive it. It ends in silence once the target of its handler is gone. A handler that was never set
  // raises `NullRef` when it is due.
  template <class... Args>
  static uint32_t AddTimer(uint32_t start, int32_t interval, platform::Action<Args...> handler,
                           std::decay_t<Args>... arguments) {
    return Queue().Add(start, interval,
                       std::make_shared<TimerData<Args...>>(std::move(handler), std::move(arguments)...));
  }

  // Any thread. An id that is not queued is passed over.
  static void DelTimer(uint32_t timerId) { Queue().Delete(timerId); }

  // Drops all timers and sets the clock to 0. The ids begin again, so an old one may name a new timer.
  static void Reset() { Queue().Reset(); }

 protected:
  static TimerQueue& Queue() { return platform::Singleton<OwnQueue>(); }

 private:
  struct OwnQueue : TimerQueue {};
};
}  // namespace foundation

// What the scripts have told of their timers of one name.
struct TimerVAData {
  int32_t remaincount = 0;  // added and not deleted
  int32_t interval = 0;     // of the latest
  int32_t usecount = 0;     // ever added

  bool operator==(const TimerVAData&) const = default;
};

// Timers on real time.
class TimerHeap : public foundation::Timers<TimerHeap> {
 public:
  static constexpr uint32_t INVALID_ID = 0;

  // Adds the whole milliseconds since the last tick, none in the first, and fires what is due. An exception
  // of a handler ends the tick; the rest fires in the next.
  static void Tick();

  // Statistics for the inspector. They touch no timer. Main thread only.
  static void OnAddTimerData(std::string_view name, int32_t interval);
  static void OnDelTimerData(std::string_view name);
  static const platform::OrderedMap<std::string, TimerVAData>& timerDataList();
};

// Timers on game time.
class FrameTimerHeap : public foundation::Timers<FrameTimerHeap> {
 public:
  // Like that of `TimerHeap`, on the time that `EnginePropUtils` has last copied.
  static void Tick();
};

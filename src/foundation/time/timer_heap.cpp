#include "foundation/time/timer_heap.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"

using platform::Singleton;

namespace {
struct SinceLastTick : platform::Stopwatch {};

using Statistics = platform::OrderedMap<std::string, TimerVAData>;
}  // namespace

void TimerHeap::Tick() {
  platform::Stopwatch& stopwatch = Singleton<SinceLastTick>();
  const auto elapsed = static_cast<uint64_t>(stopwatch.ElapsedMs());
  stopwatch.Restart();
  Queue().AdvanceTo(Queue().Now() + elapsed);
}

void TimerHeap::OnAddTimerData(std::string_view name, int32_t interval) {
  Statistics& statistics = Singleton<Statistics>();
  statistics.Add(name, {});
  TimerVAData& record = *statistics.Find(name);
  ++record.remaincount;
  ++record.usecount;
  record.interval = interval;
}

void TimerHeap::OnDelTimerData(std::string_view name) {
  if (TimerVAData* record = Singleton<Statistics>().Find(name)) --record->remaincount;
}

const Statistics& TimerHeap::timerDataList() { return Singleton<Statistics>(); }

void FrameTimerHeap::Tick() { Queue().AdvanceTo(platform::Clock::WholeMs(EnginePropUtils::Instance().time)); }

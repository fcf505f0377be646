#include "foundation/time/timer_drivers.h"

#include "foundation/time/timer_heap.h"
#include "platform/core/clock.h"

void TimerHeapDriver::OnFrame() {
  if (platform::Clock::TimeScale() != 0) TimerHeap::Tick();
}

void FrameTimerHeapDriver::OnFrame() { FrameTimerHeap::Tick(); }

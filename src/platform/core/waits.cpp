#include "platform/core/waits.h"

#include "platform/core/clock.h"
#include "platform/core/routine_scheduler.h"

namespace platform {
Moment Moment::Now() {
  return {Clock::GameTime(), Clock::FrameCount(), RoutineScheduler::Instance().CountFrameEnds()};
}

bool Seconds::IsOver(const Moment& since) const {
  constexpr double Rounding = 1e-6;  // frame times do not add up exactly
  return Clock::FrameCount() > since.frame && Clock::GameTime() >= EndAfter(since) - Rounding;
}
}  // namespace platform

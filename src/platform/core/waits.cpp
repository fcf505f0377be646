#include "platform/core/waits.h"

#include "platform/core/clock.h"
#include "platform/core/routine_scheduler.h"

namespace platform {
Moment Moment::Now() {
  return {Clock::GameTime(), Clock::RealTime(), Clock::FrameCount(),
          RoutineScheduler::Instance().CountFrameEnds()};
}

namespace {
constexpr double Rounding = 1e-6;  // frame times do not add up exactly
}  // namespace

bool RealSeconds::IsOver(const Moment& since) const {
  return Clock::FrameCount() > since.frame && Clock::RealTime() >= since.realTime + seconds - Rounding;
}

bool Seconds::IsOver(const Moment& since) const {
  return Clock::FrameCount() > since.frame && Clock::GameTime() >= EndAfter(since) - Rounding;
}
}  // namespace platform

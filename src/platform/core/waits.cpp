#include "platform/core/waits.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/core/routine_scheduler.h"

namespace platform {
Seconds::Seconds(double seconds)
    : end(Clock::GameTime() + std::max(0.0, seconds)), frame(Clock::FrameCount()) {}

bool Seconds::IsOver() const {
  constexpr double Rounding = 1e-6;  // frame times do not add up exactly
  return Clock::FrameCount() > frame && Clock::GameTime() >= end - Rounding;
}

EndOfFrame::EndOfFrame() : frameEnds(RoutineScheduler::Instance().CountFrameEnds()) {}

bool EndOfFrame::IsOver() const { return RoutineScheduler::Instance().CountFrameEnds() > frameEnds; }
}  // namespace platform

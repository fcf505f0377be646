#pragma once

#include "platform/core/clock.h"

// Whether a skill still has to wait for so many seconds. Frames may add up to a bit less than a wait, so less
// than a millisecond counts for nothing.
inline bool IsTimeLeft(double seconds) { return platform::Clock::WholeMs(seconds) > 0; }

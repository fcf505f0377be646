#pragma once

#include <string>

#include "platform/core/clock.h"

namespace foundation {
// "2026-12-26 08:05:09,042", with another mark before the milliseconds if one is given.
std::string TimeStamp(platform::WallClock::Local time, char mark = ',');
}  // namespace foundation

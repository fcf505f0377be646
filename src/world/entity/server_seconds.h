#pragma once

#include <cstdint>
#include <utility>

#include "platform/core/error.h"

namespace world {
// The full seconds of the server's clock, which the scripts hear. Raises for a time that no clock shows, such
// as one below a second.
inline uint32_t ServerSeconds(int64_t serverTimeMs) {
  constexpr int64_t MsPerSecond = 1000;
  const int64_t seconds = serverTimeMs / MsPerSecond;
  if (seconds <= 0 || !std::in_range<uint32_t>(seconds))
    throw platform::Error("{} ms cannot be the server's time", serverTimeMs);
  return static_cast<uint32_t>(seconds);
}
}  // namespace world

#pragma once

#include <cstdint>

// Keeps the client's copy of the server's clock true.
struct PlayerTimerManager {
  static void SyncTimeResp(uint64_t serverTimeMs);
};

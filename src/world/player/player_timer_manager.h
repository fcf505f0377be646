#pragma once

#include <cstdint>

// Keeps the client's copy of the server's clock true.
struct PlayerTimerManager {
  static void SyncTimeResp(int64_t serverTimeMs);
};

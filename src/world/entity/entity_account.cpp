#include "world/entity/entity_account.h"

#include "foundation/text/a10001.h"
#include "platform/core/error.h"
#include "world/player/player_timer_manager.h"

namespace {
constexpr int32_t SyncTimeRespText = 20023;
constexpr int64_t MsPerSecond = 1000;
}  // namespace

EntityAccount::EntityAccount() : sync_time_resp_str(a10001::GetString(SyncTimeRespText)) {
  RegisterMethodDelegate(sync_time_resp_str);
}

void EntityAccount::sync_time_resp(int64_t serverTimeMs) {
  const int64_t seconds = serverTimeMs / MsPerSecond;
  if (seconds <= 0 || !std::in_range<uint32_t>(seconds))
    throw platform::Error("{} ms cannot be the server's time", serverTimeMs);
  CallLuaSelfFunction(sync_time_resp_str, static_cast<uint32_t>(seconds));
  PlayerTimerManager::GetInstance().SyncTimeResp(serverTimeMs);
}

#include "world/entity/entity_account.h"

#include "foundation/text/a10001.h"
#include "world/entity/server_seconds.h"
#include "world/player/player_timer_manager.h"

namespace {
constexpr int32_t SyncTimeRespText = 20023;
}  // namespace

EntityAccount::EntityAccount() : sync_time_resp_str(a10001::GetString(SyncTimeRespText)) {
  RegisterMethodDelegate(sync_time_resp_str);
}

void EntityAccount::sync_time_resp(int64_t serverTimeMs) {
  CallLuaSelfFunction(sync_time_resp_str, world::ServerSeconds(serverTimeMs));
  PlayerTimerManager::GetInstance().SyncTimeResp(serverTimeMs);
}

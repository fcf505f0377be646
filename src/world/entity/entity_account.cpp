#include "world/entity/entity_account.h"

#include "foundation/text/a10001.h"
#include "world/entity/server_seconds.h"
#include "world/player/player_timer_manager.h"

namespace {
struct AccountNames : foundation::Names<AccountNames> {
  const std::string sync_time_resp = Text(20023);
};
}  // namespace

EntityAccount::EntityAccount() { RegisterMethodDelegate(AccountNames::Instance().sync_time_resp); }

void EntityAccount::sync_time_resp(int64_t serverTimeMs) {
  CallLuaSelfFunction(AccountNames::Instance().sync_time_resp, world::ServerSeconds(serverTimeMs));
  PlayerTimerManager::GetInstance().SyncTimeResp(serverTimeMs);
}

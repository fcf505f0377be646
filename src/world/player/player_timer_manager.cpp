#include "world/player/player_timer_manager.h"

#include "foundation/time/global.h"
#include "platform/core/not_built.h"

void PlayerTimerManager::SyncTimeResp(uint64_t serverTimeMs) { Global::SetServerTimeStamp(serverTimeMs); }
void PlayerTimerManager::OnPlayerEnterWorld() {
  platform::NotBuilt::Log("PlayerTimerManager.OnPlayerEnterWorld");
}
void PlayerTimerManager::OnPlayerLeaveWorld() {}

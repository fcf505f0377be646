#include "world/player/player_timer_manager.h"

#include "foundation/time/global.h"

void PlayerTimerManager::SyncTimeResp(uint64_t serverTimeMs) { Global::SetServerTimeStamp(serverTimeMs); }

#include "world/player/player_sync_pos_manager.h"

#include "platform/core/not_built.h"

void PlayerSyncPosManager::OnPlayerEnterWorld() {
  platform::NotBuilt::Log("PlayerSyncPosManager.OnPlayerEnterWorld");
}
void PlayerSyncPosManager::OnPlayerLeaveWorld() {}

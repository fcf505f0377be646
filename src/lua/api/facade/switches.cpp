#include "combat/target/player_lock_target_manager.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/time/global.h"
#include "lua/api/facade/local_player.h"
#include "lua/api/facade/lua_facade.h"
#include "net/proxy/net_socket_manager.h"
#include "net/proxy/server_proxy.h"
#include "platform/script/binding.h"
#include "world/player/player_sync_pos_manager.h"

namespace lua_api {
namespace {
using namespace platform;

// Raises while the player is not in the world.
template <auto Method> void AskTargetLock() { (*Ref(LocalPlayer().lockTargetManager.get()).*Method)(); }

// The entity that the client is attached to sends it, whatever its class.
void SyncTime() {
  const Ref<Entity> player = VornWorld::Player();
  if (!player) throw Error("there is no player");
  player->RpcCall("sync_time_req", {Global::serverTimeStamp()});
}
}  // namespace

void AddSwitches(FacadeRows& rows) {
  rows.Method("SetSyncPosSpaceFrame", ToService<&PlayerSyncPosManager::SetSyncPosSpaceFrame>)
      .Method("SetPlayerSyncPosState", ToService<&PlayerSyncPosManager::SetSyncPosState>)
      .Method("PauseAllSynPos", [](bool state) { EntityPlayer::Shared().pauseSyncPos = state; })
      .Method("SetBattleServerMode", [](bool state) { EntityPlayer::Shared().battleServerMode = state; })
      .Method("SetSceneLibra", [](bool state) { EntityPlayer::Shared().isLibraMode = state; })
      .Method("FindTargetByAI", &AskTargetLock<&PlayerLockTargetManager::FindTargetByAI>)
      .Method("SwitchLockTarget", &AskTargetLock<&PlayerLockTargetManager::FindTargetBySwitchButton>)
      .Method("SetAutoFindTargetFrequency",
              [](float seconds) { PlayerLockTargetManager::Shared().AutoFindTargetFrequency = seconds; })
      .Method("SetIsAutoFindTarget",
              [](bool isOn) { PlayerLockTargetManager::Shared().IsAutoFindTarget = isOn; });

  rows.Method("PauseHandleData", [](bool pause) { ServerProxy::Instance().pauseHandleData = pause; })
      .Method("GetHandleQueueCount", ToService<&ServerProxy::GetHandleQueueCount>)
      .Method("GetRecieveQueueCount", ToService<&ServerProxy::GetRecieveQueueCount>)
      .Method("SyncTime", &SyncTime)
      .Method("TryReConnect", ToService<&NetSocketManager::OnTryLink>)
      .Method("SetSilentReConnect",
              [](bool state) { NetSocketManager::GetInstance().silentReConnect = state; })
      .Method("OnReturnLogin", ToService<&NetSocketManager::OnReturnLogin>);
}
}  // namespace lua_api

#include "engine/core/world/vorn_world.h"
#include "foundation/time/global.h"
#include "lua/api/facade/local_player.h"
#include "lua/api/facade/lua_facade.h"
#include "net/proxy/net_socket_manager.h"
#include "net/proxy/server_proxy.h"
#include "platform/core/not_built.h"
#include "platform/script/binding.h"
#include "world/player/player_sync_pos_manager.h"

namespace lua_api {
namespace {
using namespace platform;

void FindTargetByAI() {
  LocalPlayer();
  throw NotBuilt("PlayerLockTargetManager.FindTargetByAI");
}

void SwitchLockTarget() {
  LocalPlayer();
  throw NotBuilt("PlayerLockTargetManager.FindTargetBySwitchButton");
}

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
      .Method("FindTargetByAI", &FindTargetByAI)
      .Method("SwitchLockTarget", &SwitchLockTarget)
      .Method("SetAutoFindTargetFrequency",
              [](float /*frequency*/) { throw NotBuilt("PlayerLockTargetManager.AutoFindTargetFrequency"); })
      .Method("SetIsAutoFindTarget",
              [](bool /*flag*/) { throw NotBuilt("PlayerLockTargetManager.IsAutoFindTarget"); });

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

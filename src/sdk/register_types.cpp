#include "sdk/register_types.h"

#include "platform/script/binding.h"
#include "sdk/platform_sdk_mgr.h"

namespace sdk {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<PlatformSdkMgr, platform::Component>("PlatformSdkMgr")
      .Property("Instance", &PlatformSdkMgr::Instance)
      .Field("sdkTipHandler", &PlatformSdkMgr::sdkTipHandler)
      .Method("GetChannelId", &PlatformSdkMgr::GetChannelId)
      .Method("GetUserId", &PlatformSdkMgr::GetUserId)
      .Method("GetGameId", &PlatformSdkMgr::GetGameId)
      .Method("GetAppId", &PlatformSdkMgr::GetAppId)
      .Method("GetIOSGameVersion", &PlatformSdkMgr::GetIOSGameVersion)
      .Method("GetIOSDeviceUUId", &PlatformSdkMgr::GetIOSDeviceUUId)
      .Method("RestartGame", &PlatformSdkMgr::RestartGame)
      .Method("ExitSdk", &PlatformSdkMgr::ExitSdk)
      .Method("GetCutoutScreen", &PlatformSdkMgr::GetCutoutScreen)
      .Method("IsUsLeBian", &PlatformSdkMgr::IsUsLeBian)
      .Method("QueryUpdate", &PlatformSdkMgr::QueryUpdate);
}
}  // namespace sdk

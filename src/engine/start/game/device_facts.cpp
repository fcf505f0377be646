#include "engine/start/game/device_facts.h"

#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/network_addresses.h"
#include "lua/driver/tell_scripts.h"
#include "sdk/platform_sdk_mgr.h"

namespace engine {
using namespace platform;

void TellScriptsOfDevice() {
  const EnginePropUtils& device = EnginePropUtils::Instance();
  TellScripts("CSCALL_ON_INIT_VIDEO_END");
  TellScripts("CSCALL_ON_SET_DEVICE_INFO", device.SystemMemorySize, device.DeviceModel,
              device.OperatingSystem, device.DeviceUniqueIdentifier);
  PlatformSdkMgr& sdk = *PlatformSdkMgr::Instance();
  TellScripts("CSCALL_ON_SET_IOS_DEVICE_INFO", sdk.GetIOSGameVersion(), sdk.GetIOSDeviceUUId());
  const std::vector<NetworkInterface>& interfaces = Device::Instance().interfaces;
  TellScripts("CSCALL_SET_CLINET_IP", foundation::FindClientIp(interfaces));
  TellScripts("CSCALL_SET_CLINET_MAC_ADDR", foundation::FindHardwareAddress(interfaces));
}
}  // namespace engine

#include "sdk/register_types.h"

#include "platform/script/binding.h"
#include "sdk/platform_sdk_mgr.h"

namespace sdk {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<PlatformSdkMgr, platform::Component>("PlatformSdkMgr");
}
}  // namespace sdk

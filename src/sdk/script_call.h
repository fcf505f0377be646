#pragma once

#include "platform/types/conversion.h"
#include "sdk/platform_sdk_mgr.h"

namespace sdk {
// Does an operation for a script, with what that has given. Raises for a wrong number of arguments, or one of
// the wrong type.
platform::Tail CallForScript(PlatformSdkMgr& manager, const Operation& operation,
                             const platform::Tail& given);
}  // namespace sdk

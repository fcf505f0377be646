#pragma once

#include <optional>
#include <string>

#include "platform/core/hook.h"

// What the uploads need of the rooms above them. `LoaderDriver` sets both.
namespace foundation {
struct SdkIds {
  std::string userId;
  std::string channelId;
  std::string gameId;
  std::string appId;
};
// None while there is no platform SDK.
inline platform::Hook<std::optional<SdkIds>()> GetSdkIds{"PlatformSdkMgr.GetUserId",
                                                         platform::WhenUnset::StaySilent};
// When this start of the game began, in Unix seconds.
inline platform::Hook<std::string()> GetActiveTime{"LoaderDriver.activeTime"};
}  // namespace foundation

#pragma once

#include <string>

#include "platform/core/hook.h"

// What the loader needs of the rooms above it. `LoaderDriver` sets all three.
namespace loader {
inline platform::Hook<std::string()> GetChannelId{"PlatformSdkMgr.GetChannelId"};
// The file name of the loader's own code library.
inline platform::Hook<std::string()> GetGameLoaderName{"LoaderDriver.GameLoaderName"};

enum class UpdateStatus { Failed = -1, Begun = 0, Done = 1 };
// Tells the operations log of a patch update.
inline platform::Hook<void(UpdateStatus)> LogUpdate{"LoaderDriver.LogUpdate"};
}  // namespace loader

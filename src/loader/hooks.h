#pragma once

#include <string>
#include <string_view>

#include "platform/core/hook.h"

// What the loader needs of the rooms above it, and its screens of the updates. `LoaderDriver` sets them all.
namespace loader {
inline platform::Hook<std::string()> GetChannelId{"PlatformSdkMgr.GetChannelId"};
// The platform's exit dialog.
inline platform::Hook<void()> ExitSdk{"PlatformSdkMgr.ExitSdk"};
// Whether the host has an updater of its own, and the question to it.
inline platform::Hook<bool()> IsUsLeBian{"PlatformSdkMgr.IsUsLeBian"};
inline platform::Hook<void(std::string_view tag)> QueryUpdate{"PlatformSdkMgr.QueryUpdate"};
// The file name of the loader's own code library.
inline platform::Hook<std::string()> GetGameLoaderName{"LoaderDriver.GameLoaderName"};

enum class UpdateStatus { Failed = -1, Begun = 0, Done = 1 };
// Tells the operations log of a patch update.
inline platform::Hook<void(UpdateStatus)> LogUpdate{"LoaderDriver.LogUpdate"};

// The repair, for the reset button.
inline platform::Hook<void()> ClearClientAllFile{"VersionManager.ClearClientAllFile"};
}  // namespace loader

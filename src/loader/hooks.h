#pragma once

#include "platform/core/hook.h"

// What the loader needs of the rooms above it, and its screens of the updates. `LoaderDriver` sets them all.
namespace loader {
enum class UpdateStatus { Failed = -1, Begun = 0, Done = 1 };
// Tells the operations log of a patch update.
inline platform::Hook<void(UpdateStatus)> LogUpdate{"LoaderDriver.LogUpdate"};

// The repair, for the reset button.
inline platform::Hook<void()> ClearClientAllFile{"VersionManager.ClearClientAllFile"};
}  // namespace loader

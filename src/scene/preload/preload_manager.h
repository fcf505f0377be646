#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/core/not_built.h"

// Loads assets in the background, one batch after the other.
struct PreloadManager {
  static void AddBackgroundPreloadPaths(uint32_t /*priority*/, const std::vector<std::string>& /*paths*/) {
    throw platform::NotBuilt("PreloadManager.AddBackgroundPreloadPaths");
  }
  static void ClearPreloadInBackground() {
    throw platform::NotBuilt("PreloadManager.ClearPreloadInBackground");
  }
};

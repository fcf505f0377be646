#pragma once

#include "platform/core/not_built.h"

// Pictures of what the main camera sees.
struct CameraRTManager {
  static void Init() { throw platform::NotBuilt("CameraRTManager.Init"); }
};

#pragma once

#include "platform/core/not_built.h"

// The layers of characters.
struct ACTLayerUtils {
  static void Init() { throw platform::NotBuilt("ACTLayerUtils.Init"); }
};

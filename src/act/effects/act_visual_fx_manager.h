#pragma once

#include "platform/core/not_built.h"

// The effects that play.
struct ACTVisualFXManager {
  static void ReleaseACTVisualFx() { throw platform::NotBuilt("ACTVisualFXManager.ReleaseACTVisualFx"); }
};

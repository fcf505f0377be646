#pragma once

#include "platform/scene/scene_object.h"

// Wings bring details for each quality along. They lie below nodes that are named for it.
struct ACTWingQuality {
  // Shows those that fit the quality of effects, and hides the finer ones.
  static void UpdateWingQuality(const platform::SceneObject& wing);
};

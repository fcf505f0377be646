#pragma once

#include "platform/scene/scene_object.h"

// The details of a wing lie below its node "Fx_Wing". "Fx_Low", "Fx_Middle" and "Fx_High" among them are
// levels of quality.
struct ACTWingQuality {
  // Shows the details up to the present quality of effects, and hides the finer ones.
  static void UpdateWingQuality(const platform::SceneObject& wing);
};

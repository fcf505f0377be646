#pragma once

#include "platform/core/not_built.h"
#include "proto/actdata/material_events.h"

class ACTActor;

// Changes the materials of a character for a while. Not built yet: so far all keep their own.
class ACTMaterialAnimationController {
 public:
  explicit ACTMaterialAnimationController(ACTActor& /*actor*/) {}

  void PlayMaterialAnimation(const ACTEventChangeMaterial& /*changeMaterial*/) {
    throw platform::NotBuilt("ACTMaterialAnimationController.PlayMaterialAnimation");
  }
  // Nothing has been changed that would have to be put back.
  void Reset() {}
};

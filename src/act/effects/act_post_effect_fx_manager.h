#pragma once

#include "proto/actdata/timeline_events.h"

// Plays the post effects of skills on the main camera.
struct ACTPostEffectFXManager {
  // An event with too few numbers plays nothing, and neither does one of an unknown type.
  static void PlayACTEventVisualFX(const ACTEventPostEffectFX& data);
};

#pragma once

#include "graphics/quality/quality_level.h"

// Which post effects the device can afford: all, no glow, or neither glow nor blurs that play. A new level
// reaches all cameras at once.
class PostEffectQuality : public graphics::SharedQuality<PostEffectQuality, graphics::ThreeLevels> {
 private:
  friend SharedQuality;
  static void OnChangeQualityLevel();
};

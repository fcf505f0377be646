#pragma once

#include <cstdint>

// Which post effects the device can afford: all, no glow, or neither glow nor blurs that play.
class PostEffectQuality {
 public:
  enum class Quality : int32_t { High, Medium, Low };

  static Quality QualityLevel();
  // A new level reaches all cameras at once.
  static void SetQualityLevel(Quality level);
};

#pragma once

#include "graphics/effects/own_material_effect.h"

// Fades the surface that shows a video, in game time.
class VideoTweenAlpha final : public graphics::OwnMaterialEffect {
 public:
  // Without a duration it is at the end at once. Otherwise the last step may pass `toAlpha`, and a fade that
  // begins there never ends.
  void SetFromToAlpha(float formAlpha, float toAlpha, float duration);
  void SetFromToAlphaOnce(float formAlpha, float toAlpha, float duration) {
    SetFromToAlpha(formAlpha, toAlpha, duration);
  }
  void SetColor(float nowAlpha);

  bool IsTweening = false;

 private:
  void OnFrame() override;

  float alpha = 1;
  float goal = 1;
  float change = 0;  // per second
  bool isRising = false;
};

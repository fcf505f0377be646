#pragma once

#include "act/skill/after_images.h"

// Plain afterimages of a whole model, which turn transparent. The first comes at once, however short the
// duration is.
class ACTAnimationBake final : public AfterImages {
 public:
  void Play(float duration, float interval, float fadeout) { Begin(duration, interval, fadeout); }

 private:
  platform::Routine<> TakeImages() override;
  void CreateImage();
  void Fade(platform::Material& material, float left) const override;
};

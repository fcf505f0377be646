#pragma once

#include "graphics/post/effect_material.h"
#include "graphics/post/playable_base.h"
#include "graphics/post/post_effect_parameters.h"

// Lays a colour over what the camera of its object sees.
class ScreenWhite final : public PlayableBase {
 public:
  void Play(const ScreenWhiteParameter& start, const ScreenWhiteParameter& end, float duration,
            const platform::Action<>& finish = {}, bool disableOnPlayFinish = false);
  // Keeps the colour that the overlay has at each moment.
  void Play(float start, float end, float duration, const platform::Action<>& finish = {},
            bool disableOnPlayFinish = false);

  ScreenWhiteParameter overlay;

 private:
  void OnDrawn() override;

  graphics::EffectMaterial material{&graphics::PostEffectNames::ScreenWhite};
};

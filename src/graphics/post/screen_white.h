#pragma once

#include "graphics/post/playable_base.h"
#include "graphics/post/post_effect_names.h"
#include "graphics/post/post_effect_parameters.h"
#include "resource/shaders/effect_material.h"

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

  resource::EffectMaterial material = resource::EffectMaterial::Of<&graphics::PostEffectNames::ScreenWhite>();
};

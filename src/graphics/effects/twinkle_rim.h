#pragma once

#include "graphics/effects/own_material_effect.h"
#include "platform/math/color.h"

// Lets the rim of its object pulse with light.
class TwinkleRim final : public graphics::OwnMaterialEffect {
 public:
  void SetRimColor(platform::Color color);
  // Strength and colour as the material brought them.
  void ResetRim();

  float _MinStreng = 0.5f, _MaxStreng = 2;
  float _Frequency = 3;  // radians per second
  float _Angle = 0;      // radians

 private:
  void OnEnabled() override;
  void OnFrame() override;

  bool isReady = false;
  float ownStrength = 0;
  platform::Color ownColor;
};

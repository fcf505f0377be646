#pragma once

#include "platform/scene/component.h"
#include "resource/reskin/color_filter_look.h"
#include "resource/reskin/vest_setting.h"
#include "resource/shaders/effect_material.h"

// The colour filter of a reskinned build, over all that its camera sees. Without its shader the picture stays
// as it is.
class VestPostEffect final : public platform::Component {
 public:
  void ResetMaterialProperties(const VestPostEffectSetting& setting);

 private:
  void OnImage(platform::RenderTexture& source, platform::RenderTexture& target) override;

  resource::EffectMaterial dcMaterial =
      resource::EffectMaterial::Of<&resource::ColorFilterShader::VestPostEffect>();
};

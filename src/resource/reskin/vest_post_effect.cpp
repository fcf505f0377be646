/*
 * Hands the values of the colour filter to its material when told to, and draws the camera's
 * pictures through that material. Both methods get it from the same holder, so values set once
 * hold for later pictures.
 */
#include "resource/reskin/vest_post_effect.h"

#include "platform/render/render_texture.h"

using namespace platform;
using resource::ColorFilterShader;

void VestPostEffect::ResetMaterialProperties(const VestPostEffectSetting& setting) {
  const Ref<Material> material = dcMaterial.Get();
  // There is no material if the shader is missing or the device can't run it; OnImage then passes
  // null on.
  if (!material) return;
  const ColorFilterShader& names = ColorFilterShader::Instance();
  material->SetFloat(names.time, setting.time);
  material->SetFloat(names.dotSize, setting.dotSize);
  material->SetColor(names.color, setting.color);
  material->SetInt(names.hue, setting.hue);
  material->SetFloat(names.saturation, setting.saturation);
  material->SetFloat(names.value, setting.value);
}

void VestPostEffect::OnImage(RenderTexture& source, RenderTexture& target) {
  target.Copy(source, dcMaterial.Get());
}

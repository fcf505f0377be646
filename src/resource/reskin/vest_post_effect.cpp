#include "resource/reskin/vest_post_effect.h"

#include "foundation/text/a10001.h"
#include "platform/render/render_texture.h"

using namespace platform;

namespace {
struct FilterNames : foundation::Names<FilterNames> {
  const std::string shader = Text(113);
  // The properties of the shader.
  const std::string time = Text(114), dotSize = Text(115), color = Text(116), hue = Text(117);
  const std::string saturation = Text(118), value = Text(119);
};
}  // namespace

const std::string& VestPostEffect::ShaderName() { return FilterNames::Instance().shader; }

void VestPostEffect::ResetMaterialProperties(const VestPostEffectSetting& setting) {
  const Ref<Material> material = dcMaterial.Get();
  if (!material) return;
  const FilterNames& names = FilterNames::Instance();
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

#include "ui/controls/image_wrapper.h"

#include "foundation/system/engine_prop_utils.h"
#include "ui/controls/game_style.h"

using namespace platform;

void ImageWrapper::SetGray(float value) {
  const ShaderNames& names = ShaderNames::Instance();
  const Ref<Material> material = Switch(gray, value, names.IMAGEGREY);
  if (material) material->SetFloat(names._GreyAlpha, value);
}

void ImageWrapper::SetBlur(float value, Color color) {
  const ShaderNames& names = ShaderNames::Instance();
  const Ref<Material> material = Switch(blur, value, names.BLUR);
  if (!material) return;
  material->SetFloat(names._Distance, value);
  material->SetColor(names._Color, color);
}

void ImageWrapper::SetMaterial(Ref<Material> value) {
  GiveAlphaTexture(value);
  SetUnlit(value ? value : ownMaterial);
}

void ImageWrapper::DropOwnMaterial() {
  if (GetUnlit() == ownMaterial) SetUnlit(nullptr);
}

void ImageWrapper::SetLight(Ref<Material> value) {
  GiveAlphaTexture(value);
  unlit = GetUnlit();
  light = value;
  Graphic::SetMaterial(light ? light : unlit);
}

void ImageWrapper::SetGameStyle(const Component& styleObject) {
  ui::TakeLook(*this, ui::AsStyleFor(*this, styleObject),
               {"sprite", "color", "takesHits", "type", "preservesAspect"});
  SetAllDirty();
}

// The materials that the source has made end with it.
void ImageWrapper::FinishCopy(const Component& source) {
  const auto& image = static_cast<const ImageWrapper&>(source);
  const Ref<Material> shown = image.GetUnlit();
  Graphic::SetMaterial(shown);
  ownMaterial = image.ownMaterial;
  const bool isLayout = image.GetOwner().IsTemplate() && !image.madeMaterials.Contains(shown);
  if (isLayout && !ownMaterial && materialKey.empty()) ownMaterial = shown;
  for (Effect ImageWrapper::*effect : {&ImageWrapper::gray, &ImageWrapper::blur}) {
    (this->*effect).value = (image.*effect).value;
    if (!(image.*effect).IsOn()) continue;
    const Ref<Material> copy = Material::Copy(*(image.*effect).material);
    madeMaterials.Add(copy);
    (this->*effect).material = copy;
    if ((image.*effect).material == shown) Graphic::SetMaterial(copy);
  }
}

// A key that fails ends only this call, so the image shows all the same.
void ImageWrapper::OnEnabled() {
  SparselyRebuilt::OnEnabled();
  if (!GetSprite() && !spriteKey.empty()) {
    SetSprite(GetSprite(spriteKey).As<Sprite>());
    if (GetSprite()) spriteKey.clear();
  }
  if (!ownMaterial && !materialKey.empty()) {
    ownMaterial = GetMaterial(materialKey).As<Material>();
    if (ownMaterial) materialKey.clear();
    if (ownMaterial && takesHits && Debugging::Instance().showAllArea) OutlineOwnMaterial();
    for (const Ref<Material>& other : {gray.material, blur.material, light}) GiveAlphaTexture(other);
  }
  if (!GetUnlit()) SetUnlit(ownMaterial);
}

Ref<Material> ImageWrapper::Switch(Effect& effect, float value, std::string_view shader) {
  if (std::exchange(effect.value, value) == value) return nullptr;
  if (!effect.material) {
    const Ref<Shader> found = ui::FindShader(shader);
    if (!found) return nullptr;
    effect.material = Material::Create(found);
    madeMaterials.Add(effect.material);
    GiveAlphaTexture(effect.material);
  }
  const Effect& other = &effect == &gray ? blur : gray;
  const Effect* const shown = effect.IsOn() ? &effect : other.IsOn() ? &other : nullptr;
  SetUnlit(shown ? shown->material : ownMaterial);
  return effect.IsOn() ? effect.material : nullptr;
}

void ImageWrapper::SetUnlit(Ref<Material> value) {
  if (light) {
    unlit = value;
  } else {
    Graphic::SetMaterial(value);
  }
}

void ImageWrapper::GiveAlphaTexture(Ref<Material> other) const {
  const std::string& name = ShaderNames::Instance()._AlphaTex;
  if (ownMaterial && other) other->SetTexture(name, ownMaterial->GetTexture(name));
}

void ImageWrapper::OutlineOwnMaterial() {
  constexpr float ShownArea = 0.5f;
  const ShaderNames& names = ShaderNames::Instance();
  const Ref<Shader> outline = EnginePropUtils::Instance().IsEditor ? ui::FindShader(names.OUTLINE) : nullptr;
  if (!outline) return;
  ownMaterial = Material::Copy(*ownMaterial);
  madeMaterials.Add(ownMaterial);
  ownMaterial->shader = outline;
  ownMaterial->SetFloat(names._ShowArea, ShownArea);
  SetUnlit(ownMaterial);
}

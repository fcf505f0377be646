#include "ui/controls/text_mesh_wrapper.h"

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

using namespace platform;

namespace {
// A set may go with the panel that has loaded it, and come back later.
struct KnownFontAssets {
  OrderedMap<std::string, Ref<TMPAssets>> byKey;
};
}  // namespace

Ref<TMPAssets> TextMeshWrapper::GetFontAssets(std::string_view fontKey) {
  auto& known = Singleton<KnownFontAssets>().byKey;
  const Ref<TMPAssets>* present = known.Find(fontKey);
  if (present && *present) return *present;
  const Ref<SceneObject> object = GetFont(fontKey).As<SceneObject>();
  const Ref<TMPAssets> assets = object ? object->Get<TMPAssets>() : nullptr;
  if (assets) known.Set(fontKey, assets);
  return assets;
}

void TextMeshWrapper::SetGameStyle(const Component& styleObject) {
  custom = false;
  ui::TakeLook(
      *this, ui::AsStyleFor(*this, styleObject),
      {"gameStyle", "style", "fontSize", "lineSpacing", "alignment", "color", "takesHits", "sharedMaterial"});
}

void TextMeshWrapper::OnCreated() {
  RichLabel::OnCreated();
  ui::Translate(*this, langId);
}

void TextMeshWrapper::OnEnabled() {
  RichLabel::OnEnabled();
  constexpr std::string_view Placeholder = "Temp";
  const Ref<FontAsset> font = GetFontAsset();
  const bool needsFont = !font || font->name.find(Placeholder) != std::string::npos;
  const Ref<TMPAssets> assets = needsFont && !fontKey.empty() ? GetFontAssets(fontKey) : nullptr;
  if (!assets) return;
  SetFontAsset(assets->fontAsset);
  if (const Ref<Material> material = assets->GetMaterial(materialKey)) SetSharedMaterial(material);
  if (assets->spriteAsset) SetSpriteAsset(assets->spriteAsset);
}

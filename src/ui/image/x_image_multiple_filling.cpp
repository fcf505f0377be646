#include "ui/image/x_image_multiple_filling.h"

#include <utility>

#include "foundation/text/a10001.h"
#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

namespace {
struct LayerNames : foundation::Names<LayerNames> {
  const std::string Image_Delay = Text(20236);
  const std::string Image_Show = Text(20237);
  const std::string Image_Bg = Text(20238);
};

Ref<Image> FindImageOfChild(Component& bar, const std::string& child, std::string_view nameInLog) {
  return ui::FindImageOn(bar.GetOwner().FindChild(child), child, bar, nameInLog);
}
}  // namespace

void XImageMultipleFilling::SetSpriteNameDict(OrderedMap<int32_t, std::string> names) {
  spriteNames = std::move(names);
}

Ref<Image> XImageMultipleFilling::FindImage() {
  const LayerNames& names = LayerNames::Instance();
  return Find(front, names.Image_Show) && Find(back, names.Image_Bg) ? front.image : nullptr;
}

bool XImageMultipleFilling::Find(Layer& layer, const std::string& child) {
  layer.image = FindImageOfChild(*this, child, "XImageMultipleFilling");
  if (layer.image) layer.changer = layer.image->GetOwner().GetOrAdd<XImageChanger>();
  return bool(layer.image);
}

// The layer behind is the one before that in front, as in a cycle of five, however many names there are.
void XImageMultipleFilling::Show(float value, float fill) {
  constexpr int32_t Cycle = 5;
  const auto count = static_cast<int32_t>(spriteNames.Count());
  const int32_t index = count > 0 ? ToInt(value) % count : 0;
  const bool hasBack = value > 1;
  if (hasBack) ShowSprite(back, (index + Cycle - 1) % Cycle);
  back.image->SetFillAmount(hasBack ? 1 : 0);
  ShowSprite(front, index);
  front.image->SetFillAmount(fill);
}

void XImageMultipleFilling::ShowSprite(Layer& layer, int32_t index) const {
  const std::string* name = spriteNames.Find(index);
  if (name && std::exchange(layer.index, index) != index) layer.changer->ChangeImage(*name);
}

Ref<Image> XImageMultipleDelayFilling::FindImage() {
  return FindImageOfChild(*this, LayerNames::Instance().Image_Delay, "XImageMultipleDelayFilling");
}

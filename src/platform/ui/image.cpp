/*
 * Shows a sprite, which a control's state may replace for as long as it lasts, and derives texture
 * and layout size from it.
 */
#include "platform/ui/image.h"

#include <algorithm>

#include "platform/controls/selectable.h"

namespace platform {
void Image::SetSprite(Ref<Sprite> value) {
  // Another sprite may change the preferred size, the vertices and the texture, so everything is
  // asked for.
  if (std::exchange(sprite, value) != value) SetAllDirty();
}

// 0 / 0 of an empty gauge counts as 0.
void Image::SetFillAmount(float value) { ChangeLook(fillAmount, value > 0 ? std::min(value, 1.0f) : 0); }

Ref<Texture> Image::GetTexture() const {
  const Ref<Sprite> shown = GetShownSprite();
  return shown ? shown->texture : nullptr;
}

Ref<Sprite> Image::GetShownSprite() const {
  const Ref<Sprite> ofState = GetStateLook().sprite;
  return ofState ? ofState : sprite;
}

LayoutSize Image::MeasureLayout(LayoutAxis axis) {
  // Goes by the image's own sprite, so one lent by a control's state doesn't decide whether a size
  // is reported.
  if (!sprite || type == ImageType::Sliced || type == ImageType::Tiled) return {};
  return {.preferred = GetPreferredSize().*PartOf(axis)};
}

void Image::SetNativeSize() {
  if (!sprite) return;
  UiRect& rect = GetUiRect();
  // With both anchors at one point, the size delta is the whole size.
  rect.SetAnchorMax(rect.GetAnchorMin());
  rect.SetSizeDelta(GetPreferredSize());
}
}  // namespace platform

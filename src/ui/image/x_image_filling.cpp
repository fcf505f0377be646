#include "ui/image/x_image_filling.h"

#include <algorithm>
#include <cmath>

#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

void XImageFilling::SetValueDirectly(float value) {
  FillBar::SetValueDirectly(value);
  ShowValue();
}

void XImageFilling::ShowValue() { ShowLap(std::ceil(GetValue()) - 1, GetValue()); }

Ref<Image> XImageFilling::FindImage() {
  const Ref<Image> ownImage = ui::FindOwnImage(*this, "XImageFilling");
  if (!ownImage) return nullptr;
  laps = {ownImage};
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    const Ref<Image> lap = ui::FindImageOn(child, child->GetName(), *this, "XImageFilling");
    if (!lap) break;
    laps.push_back(lap);
  }
  return ownImage;
}

// The laps before it are full, and those after it empty.
void XImageFilling::ShowLap(float lap, float fill) const {
  const auto count = static_cast<int32_t>(laps.size());
  const int32_t current = std::min(ToInt(lap), count - 1);
  for (int32_t i = 0; i < count; ++i) laps[i]->SetFillAmount(i == current ? fill : i < current ? 1 : 0);
}

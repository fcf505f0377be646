#include "ui/image/x_image_filling.h"

#include <algorithm>
#include <cmath>

#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

void XImageFilling::SetValueDirectly(float value) {
  FillBar::SetValueDirectly(value);
  ShowLap(std::ceil(GetFillingAmount()) - 1, GetFillingAmount());
}

void XImageFilling::OnCreated() {
  Begin(ui::FindOwnImage(*this, "XImageFilling"));
  if (!image) return;
  laps = {image};
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    const Ref<Image> lap = ui::FindImageOn(child, child->GetName(), *this, "XImageFilling");
    if (!lap) return;
    laps.push_back(lap);
  }
}

// The laps before it are full, and those after it empty.
void XImageFilling::ShowLap(float lap, float fill) const {
  const auto count = static_cast<int32_t>(laps.size());
  const int32_t current = std::min(ToInt(lap), count - 1);
  for (int32_t i = 0; i < count; ++i) laps[i]->SetFillAmount(i == current ? fill : i < current ? 1 : 0);
}

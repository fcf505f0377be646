#include "hud/numbers/x_damage_grid.h"

#include <algorithm>

using namespace platform;

void XDamageGrid::Show(Vector3 middle, const hud::FloatPath& path) const {
  float width = 0;
  for (const Ref<XDamageItem>& item : items) width += item->GetWidth();
  float left = -width / 2;
  for (const Ref<XDamageItem>& item : items) {
    const float itemWidth = item->GetWidth();
    item->Show(middle, -left / itemWidth, path);
    left += itemWidth;
  }
}

bool XDamageGrid::IsShown() const {
  return std::ranges::any_of(items, [](const Ref<XDamageItem>& item) { return item && item->IsShown(); });
}

void XDamageGrid::Hide() const {
  for (const Ref<XDamageItem>& item : items) {
    if (item) item->Hide();
  }
}

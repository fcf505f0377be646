#include "hud/numbers/x_damage_grid.h"

#include <algorithm>

using namespace platform;

void XDamageGrid::Show(Vector3 middle, const XImageFloat::Cause& cause) const {
  float width = 0;
  for (const Ref<XDamageItem>& item : items) width += item->GetWidth();
  float left = -width / 2;
  for (const Ref<XDamageItem>& item : items) {
    item->Show(middle, -left / item->GetWidth(), cause);
    left += item->GetWidth();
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

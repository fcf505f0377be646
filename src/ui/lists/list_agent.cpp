#include "ui/lists/list_agent.h"

#include <utility>

namespace ui {
using platform::Ref, platform::SceneObject, platform::UiRect, platform::Vector2;

void ListAgent::OnLateFrame() {
  if (hasMoved) Look();
  if (isInView) RefreshItem();
}

// The content hangs on the upper left corner of the window, and the entry on that of the content.
void ListAgent::Look() {
  const Ref<SceneObject> parent = GetOwner().GetParent();
  const UiRect* const list = parent ? UiRect::On(*parent) : nullptr;
  const UiRect* const entry = UiRect::On(GetOwner());
  if (!boundary || !list || !entry) return;

  const platform::Rect area = entry->GetRect();
  const Vector2 pivot = list->GetAnchoredPosition() + entry->GetAnchoredPosition();
  const Vector2 corner = pivot + Vector2{area.Min().x, area.Max().y};
  const Vector2 window = boundary->GetRect().Size(), size = area.Size();
  // Only who asks for a place in the world hears of the next move. That costs more than a look, so it waits
  // until the list rests.
  if (std::exchange(lastCorner, corner) == corner) {
    GetTransform().GetWorldPlacement();
    hasMoved = false;
  }
  const bool wasInView = std::exchange(isInView, corner.x < window.x && corner.y > -window.y &&
                                                     corner.x + size.x > 0 && corner.y - size.y < 0);
  if (isInView != wasInView) IncludeInRendering(isInView);
}
}  // namespace ui

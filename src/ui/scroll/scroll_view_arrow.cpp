#include "ui/scroll/scroll_view_arrow.h"

using namespace platform;

void ScrollViewArrow::UpdateArrow(const UiRect& mask, const UiRect& content, bool vertical) const {
  const Vector3 place = content.GetTransform().GetLocalPosition();
  const Vector2 room = mask.GetRect().Size(), hidden = content.GetRect().Size() - room;
  const float before = vertical ? place.y - room.y : -place.x;
  const float after = (vertical ? hidden.y : hidden.x) - before;
  Show(before > HideRate, after > HideRate);
}

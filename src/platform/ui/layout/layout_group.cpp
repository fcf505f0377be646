/*
 * Turns padding and alignment into the room and the starting point that groups place their members
 * by.
 */
#include "platform/ui/layout/layout_group.h"

namespace platform {
float LayoutGroup::GetPaddingAlong(LayoutAxis axis) const {
  return axis == LayoutAxis::Horizontal ? padding.x + padding.z : padding.y + padding.w;
}

float LayoutGroup::GetRoom(LayoutAxis axis) const {
  return UiRect::Of(GetOwner()).GetRect().Size().*PartOf(axis) - GetPaddingAlong(axis);
}

float LayoutGroup::GetStart(LayoutAxis axis, float length) const {
  const float edge = axis == LayoutAxis::Horizontal ? padding.x : padding.w;
  // Padding of 10, room of 300, a length of 200 and a share of 0.5 give 10 + 50 = 60. Too great a
  // length makes the second term negative or zero.
  return edge + (GetRoom(axis) - length) * GetRoomBefore(childAlignment).*PartOf(axis);
}
}  // namespace platform

/*
 * Shares out the length of a line in two steps. Measuring notes the members, their sizes and the
 * totals for one axis, and placing reads them, so each `LayOut` needs a `MeasureLayout` of the
 * same axis right before it. Nested groups are measured on the way up and laid out on the way
 * down.
 */
#include "platform/ui/layout/line_group.h"

#include <algorithm>
#include <cmath>

namespace platform {
LayoutSize LineGroup::MeasureLayout(LayoutAxis axis) {
  members.clear();
  VisitMembers([&](UiRect& rect) { members.push_back({rect, Layout::Measure(rect, axis)}); });

  total = {0, 0, 0};
  for (const auto part : {&LayoutSize::minimum, &LayoutSize::preferred, &LayoutSize::flexible}) {
    for (const Member& member : members) {
      const float length = member.size.*part;
      total.*part = axis == direction ? total.*part + length : std::max(total.*part, length);
    }
  }
  // `total` itself stays without gaps and padding, which `LayOutLine` takes off the room instead.
  const float more = (axis == direction ? GetGaps() : 0) + GetPaddingAlong(axis);
  return {std::max(0.0f, total.minimum + more), std::max(0.0f, total.preferred + more), total.flexible};
}

void LineGroup::LayOut(LayoutAxis axis) {
  axis == direction ? LayOutLine() : LayOutAcross(axis);
  for (const Member& member : members) {
    // Only now, since what lies inside goes by the size that the member has just got.
    if (member.rect) Layout::LayOutInside(*member.rect, axis);
  }
}

void LineGroup::LayOutLine() {
  const float room = GetRoom(direction) - GetGaps();
  const float wanted = total.preferred - total.minimum, left = room - total.preferred;
  // Two members of minimum 50 and preferred 100 in a room of 160 are granted 60 / 100 = 0.6 of
  // what they want, so each gets 80. Below the minimum the share is 0 and the line overflows.
  const float granted = left < 0 && wanted > 0 ? std::max(0.0f, room - total.minimum) / wanted : 1;
  // With 100 left and flexible parts of 1 and 3 growth is 25, which adds 25 and 75.
  const float growth = left > 0 && total.flexible > 0 ? left / total.flexible : 0;
  const auto getLength = [&](const LayoutSize& size) {
    return std::lerp(size.minimum, size.preferred, granted) + size.flexible * growth;
  };

  float length = GetGaps();
  for (const Member& member : members) length += getLength(member.size);
  float place = GetStart(direction, length);
  for (const Member& member : members) {
    const float own = getLength(member.size);
    if (member.rect) member.rect->PlaceFromEdge(direction, place, own);
    place += own + spacing;
  }
}

void LineGroup::LayOutAcross(LayoutAxis axis) {
  const float room = GetRoom(axis);
  for (const auto& [rect, size] : members) {
    const float wanted = size.flexible > 0 ? room : std::min(size.preferred, room);
    // The minimum holds even where the room is smaller.
    const float length = std::max(size.minimum, wanted);
    if (rect) rect->PlaceFromEdge(axis, GetStart(axis, length), length);
  }
}

float LineGroup::GetGaps() const {
  return members.empty() ? 0 : spacing * static_cast<float>(members.size() - 1);
}
}  // namespace platform

/*
 * Answers for its object with stored sizes. Starting, stopping and the ignore flag can change who
 * takes part, so they notify the group above instead of marking the object.
 */
#include "platform/ui/layout/layout_element.h"

namespace platform {
LayoutSize LayoutElement::MeasureLayout(LayoutAxis axis) {
  const auto part = PartOf(axis);
  return {minimumSize.*part, preferredSize.*part, flexibleSize.*part};
}

void LayoutElement::SetIgnoresLayout(bool on) {
  if (std::exchange(ignoresLayout, on) != on) Layout::MarkAround(GetOwner());
}

void LayoutElement::OnEnabled() {
  UiRect::Of(GetOwner());
  Layout::MarkAround(GetOwner());
}

void LayoutElement::OnDisabled() { Layout::MarkAround(GetOwner()); }
}  // namespace platform

/*
 * Enters the controller in the rectangle of its object, where layouts look for it, and marks the
 * layout when that changes.
 */
#include "platform/ui/layout/layout_controller.h"

#include <algorithm>

#include "platform/ui/layout/layout.h"
#include "platform/ui/ui_rect.h"

namespace platform {
void LayoutController::AwaitLayoutPhases() {
  std::vector<Ref<LayoutController>>& awaiting = Layout::Instance().awaiting;
  // Asking twice still brings one call per phase.
  if (std::ranges::count(awaiting, Ref(this)) == 0) awaiting.emplace_back(this);
}

void LayoutController::OnEnabled() {
  UiRect::Of(GetOwner()).controller = this;
  // Must follow the entry, which `Mark` looks at.
  Layout::Mark(GetOwner());
}

void LayoutController::OnDisabled() {
  UiRect* const rect = UiRect::On(GetOwner());
  // Another controller may have taken over since, and keeps its place.
  if (rect && rect->controller == this) rect->controller = nullptr;
  Layout::Mark(GetOwner());
}
}  // namespace platform

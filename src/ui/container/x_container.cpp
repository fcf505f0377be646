#include "ui/container/x_container.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/ui/ui_rect.h"

using namespace platform;

void XContainer::RecalculateSize() const {
  Vector2 size;
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    if (!child->IsActive()) continue;
    const UiRect& rect = child->Require<UiRect>();
    const Vector2 place = rect.GetAnchoredPosition(), extent = rect.GetSizeDelta();
    size = {std::max(size.x, place.x + extent.x), std::max(size.y, extent.y - place.y)};
  }
  UiRect::Of(GetOwner()).SetSizeDelta(size);
}

void XContainer::OnClicked(const Pointer& /*pointer*/) {
  EngineLog::Info(fmt::format("OnPointerClick: {},SceneObject", GetOwner().GetName()));
}

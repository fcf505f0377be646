#include "ui/widgets/dynamic_anchor.h"

#include "engine/core/utilities/screen_utils.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/x_ui_camera.h"

using namespace platform;

void DynamicAnchor::SetScreenAnchoredPosition(Vector2 point) {
  screenAnchoredPosition = point;
  Refresh();
}

void DynamicAnchor::Refresh() const {
  const Ref<SceneObject> parent = GetOwner().GetParent();
  const UiRect* const outer = parent ? UiRect::On(*parent) : nullptr;
  if (!outer) return;
  const Vector2 pixel = Scale(screenAnchoredPosition, ScreenUtils::GetSize());
  if (const auto point = outer->ScreenToLocal(pixel, XUICamera::Camera()))
    UiRect::Of(GetOwner()).SetAnchoredPosition(*point);
}

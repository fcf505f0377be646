#include "ui/widgets/dynamic_anchor.h"

#include "platform/ui/ui_rect.h"
#include "ui/widgets/screen_utils.h"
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
  const ScreenUtils& screen = ScreenUtils::Instance();
  const Vector2 size{static_cast<float>(screen.ScreenWidth), static_cast<float>(screen.ScreenHeight)};
  if (const auto point = outer->ScreenToLocal(Scale(screenAnchoredPosition, size), XUICamera::Camera()))
    UiRect::Of(GetOwner()).SetAnchoredPosition(*point);
}

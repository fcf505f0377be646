#include "ui/widgets/ui_resize.h"

#include "engine/core/utilities/screen_utils.h"
#include "platform/scene/scene_object.h"

using namespace platform;

void UIResize::OnCreated() { camera = GetOwner().Get<Camera>(); }

void UIResize::OnFrame() {
  constexpr Vector2 Panel = ScreenUtils::Panel;
  const Vector2 pixels = ScreenUtils::GetSize();
  const float scale = pixels.x > pixels.y * RATE ? pixels.y / Panel.y : pixels.x / Panel.x;
  if (scale <= 0) return;  // a minimised window has no size

  Shared().scale = scale;
  const Vector2 size = pixels / scale;
  if (camera) camera->orthographicSize = size.y / 2;
  if (uiRoot && uiRoot->GetRect().Size() != size) uiRoot->SetSize(size);
}

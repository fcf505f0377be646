#include "ui/widgets/lua_ui_raw_image.h"

#include "ui/widgets/model_turning.h"

using namespace platform;

namespace {
constexpr Vector2 TextureSize{1280, 720};
}

void LuaUIRawImage::AdjustSize() {
  const Vector2 size = GetUiRect().GetRect().Size();
  const Vector2 part{size.x / TextureSize.x, size.y / TextureSize.y};
  SetWindow({(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y});
}

void LuaUIRawImage::OnDragged(const Pointer& pointer) { ui::TurnModel(RoleTransform, pointer); }

void LuaUIRawImage::OnCreated() {
  RawImage::OnCreated();
  if (ui::OpenTouchArea(GetOwner())) takesHits = false;
}

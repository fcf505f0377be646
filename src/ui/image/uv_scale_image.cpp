#include "ui/image/uv_scale_image.h"

#include "platform/ui/quad.h"

using namespace platform;

void UVScaleImage::OnCreated() {
  ImageWrapper::OnCreated();
  originalSize = GetUiRect().GetRect().Size();
}

Geometry UVScaleImage::MakeShape() const {
  const Ref<Sprite> sprite = GetShownSprite();
  return MakeQuad(GetUiRect().GetRect(), sprite ? Crop(sprite->outerRect) : Rect(), GetColor());
}

Rect UVScaleImage::Crop(Rect window) const {
  if (!(originalSize.x > 0 && originalSize.y > 0)) return window;  // there is nothing to compare with
  const Vector2 size = GetUiRect().GetRect().Size();
  const float width = window.width * size.x / originalSize.x,
              height = window.height * size.y / originalSize.y;
  switch (direction) {
    case UVScaleDirection::Forward: return {window.x, window.y, width, height};
    case UVScaleDirection::Backward: return {window.Max().x - width, window.Max().y - height, width, height};
  }
  return window;
}

#pragma once

#include "platform/render/mesh.h"
#include "platform/ui/image.h"
#include "platform/ui/outline.h"

namespace platform {
// What graphics look like, in the planes of their rectangles.
struct GraphicShape {
  // A whole texture.
  static Geometry Of(Rect place, Color color);
  // The sprite as the image's type cuts it. Nothing if the rectangle is empty.
  static Geometry Of(const Image& image);
  // The shape with a rim below it.
  static Geometry AddRim(const Geometry& shape, const Outline& outline);
};
}  // namespace platform

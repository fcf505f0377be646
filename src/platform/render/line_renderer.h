#pragma once

#include "platform/math/color.h"
#include "platform/render/renderer.h"

namespace platform {
// A straight line between two places of the world. It turns its breadth to whoever looks.
class LineRenderer final : public Renderer {
 public:
  Figure GetFigure() const override;
  Box GetBounds() const override;

  Vector3 start, end;
  Color startColor = Color::White, endColor = Color::White;
  float width = 0.1f;  // metres
};
}  // namespace platform

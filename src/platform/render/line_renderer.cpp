#include "platform/render/line_renderer.h"

#include "platform/render/ribbon.h"

namespace platform {
Figure LineRenderer::GetFigure() const {
  const Vector3 side = Unit(Cross(end - start, Ribbon::ViewOf(start))) * (width / 2);
  Ribbon ribbon;
  ribbon.Add(start - side, start + side, startColor, false);
  ribbon.Add(end - side, end + side, endColor, true);
  return ribbon.GetFigure();
}

Box LineRenderer::GetBounds() const {
  const auto reach = [this](float from, float to) { return (std::abs(to - from) + std::abs(width)) / 2; };
  return {(start + end) / 2, Vector3::Parts::Map(reach, start, end)};
}
}  // namespace platform

#include "platform/render/line_renderer.h"

#include "platform/render/ribbon.h"

namespace platform {
Figure LineRenderer::GetFigure() const {
  if (start == end) return {};
  const auto sideAt = [this](Vector3 point) {
    return Unit(Cross(end - start, Ribbon::ViewOf(point))) * (width / 2);
  };
  const Vector3 startSide = sideAt(start), endSide = sideAt(end);
  Ribbon ribbon;
  ribbon.Add(start - startSide, start + startSide, startColor, false);
  ribbon.Add(end - endSide, end + endSide, endColor, true);
  return ribbon.GetFigure();
}

Box LineRenderer::GetBounds() const {
  const auto reach = [this](float from, float to) { return (std::abs(to - from) + width) / 2; };
  return {(start + end) / 2, Vector3::Parts::Map(reach, start, end)};
}
}  // namespace platform

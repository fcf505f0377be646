#include "ui/image/pentagon_image.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/core/error.h"

using namespace platform;

namespace {
struct ChartNames : foundation::Names<ChartNames> {
  const std::string wrongCount = Text(10067);
};

// Of a corner, from the middle of a circle.
Vector2 DirectionOf(int corner) {
  const float angle = 2 * std::numbers::pi_v<float> * corner / PentagonImage::VERTEXES_COUNT;
  return {std::sin(angle), std::cos(angle)};
}
}  // namespace

void PentagonImage::SetValues(std::span<const float> newValues) {
  if (newValues.size() != values.size()) throw Error("{}", ChartNames::Instance().wrongCount);
  std::ranges::copy(newValues, values.begin());
  SetAllDirty();
}

void PentagonImage::SetAllDirty() {
  const Rect rect = GetUiRect().GetRect();
  const Ref<Sprite> sprite = GetShownSprite();
  const Rect window = sprite ? sprite->outerRect : Rect();
  centerPosition = rect.Min() + rect.Size() / 2;
  centerUv = window.Min() + window.Size() / 2;
  positions.clear();
  uvs.clear();
  for (int corner = 0; corner < VERTEXES_COUNT; ++corner) {
    const Vector2 direction = DirectionOf(corner);
    positions.push_back(centerPosition + Scale(rect.Size() / 2, direction) * values[corner]);
    uvs.push_back(centerUv + Scale(window.Size() / 2, direction));
  }
  ImageWrapper::SetAllDirty();
}

Geometry PentagonImage::MakeShape() const {
  Geometry shape;
  const auto add = [&](Vector2 place, Vector2 uv) {
    shape.vertices.push_back({{place.x, place.y, 0}, {}, uv, GetColor()});
  };
  add(centerPosition, centerUv);
  for (size_t corner = 0; corner < positions.size(); ++corner) {
    add(positions[corner], uvs[corner]);
    const uint32_t next = (corner + 1) % positions.size();
    shape.triangles.push_back({0, static_cast<uint32_t>(corner) + 1, next + 1});
  }
  return shape;
}

#pragma once

#include "platform/render/mesh.h"

namespace platform {
// A corner in the plane of a graphic, and the point of the texture that lies there.
struct QuadCorner {
  Vector2 place;
  Vector2 texturePoint;
};

// Its vertices are left bottom, left top, right top, right bottom.
inline void AddQuad(Geometry& shape, QuadCorner low, QuadCorner high, Color color) {
  const uint32_t first = shape.vertices.size();
  const auto add = [&](const QuadCorner& across, const QuadCorner& up) {
    shape.vertices.push_back(
        {{across.place.x, up.place.y, 0}, {}, {across.texturePoint.x, up.texturePoint.y}, color});
  };
  add(low, low), add(low, high), add(high, high), add(high, low);
  shape.triangles.push_back({first, first + 1, first + 2});
  shape.triangles.push_back({first, first + 2, first + 3});
}

// The window of a texture on the whole rectangle.
inline Geometry MakeQuad(Rect place, Rect window, Color color) {
  Geometry shape;
  AddQuad(shape, {place.Min(), window.Min()}, {place.Max(), window.Max()}, color);
  return shape;
}
}  // namespace platform

/*
 * Builds the rim from four tinted copies of the shape, shifted to the corners, and redraws the
 * graphic when a setting changes while it runs.
 */
#include "platform/ui/outline.h"

#include <utility>

#include "platform/ui/graphic.h"

namespace platform {
void Outline::SetColor(Color value) {
  if (std::exchange(color, value) != value && IsRunning()) Redraw();
}

void Outline::SetDistance(Vector2 value) {
  if (std::exchange(distance, value) != value && IsRunning()) Redraw();
}

void Outline::ChangeShape(Geometry& shape) const {
  const auto [x, y] = distance;
  const auto [r, g, b, alpha] = color;
  Geometry all;
  // The unshifted shape comes last, so that it lies over the copies.
  for (const Vector3 shift : {Vector3{x, y, 0}, {x, -y, 0}, {-x, y, 0}, {-x, -y, 0}, Vector3::Zero}) {
    const uint32_t first = all.vertices.size();
    for (Vertex vertex : shape.vertices) {
      vertex.position += shift;
      // The alphas multiply, so a rim of 0.5 around a vertex of 0.5 gets 0.25 and fades along with
      // the graphic.
      if (shift != Vector3::Zero) vertex.color = {r, g, b, alpha * vertex.color.a};
      all.vertices.push_back(vertex);
    }
    // Triangles count from the start of their own copy: with 4 vertices each, 0, 1, 2 becomes 4,
    // 5, 6 in the second.
    for (const auto& [one, two, three] : shape.triangles)
      all.triangles.push_back({first + one, first + two, first + three});
  }
  shape = std::move(all);
}

void Outline::Redraw() const {
  if (const Ref<Graphic> graphic = GetOwner().Get<Graphic>()) graphic->SetVerticesDirty();
}
}  // namespace platform

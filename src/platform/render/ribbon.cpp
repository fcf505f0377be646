#include "platform/render/ribbon.h"

#include "platform/render/camera.h"

namespace platform {
Vector3 Ribbon::ViewOf(Vector3 point) {
  const Ref<Camera> camera = Camera::Rendering();
  return camera ? Unit(point - camera->GetTransform().GetPosition()) : -Vector3::Up;
}

void Ribbon::Add(Vector3 low, Vector3 high, Color color, bool goesOn) {
  const auto next = static_cast<uint32_t>(geometry->vertices.size());
  const Vector3 outward = Unit(high - low) * 2;
  geometry->vertices.push_back({low, -ViewOf(low) - outward, {}, color});
  geometry->vertices.push_back({high, -ViewOf(high) + outward, {}, color});
  if (!goesOn || next == 0) return;
  for (const auto& [a, b, c] : {std::array{next - 2, next - 1, next}, {next - 1, next + 1, next}}) {
    geometry->triangles.push_back({a, b, c});
    geometry->triangles.push_back({a, c, b});
  }
}

Figure Ribbon::GetFigure() const {
  return geometry->triangles.empty() ? Figure() : Figure{geometry, Matrix()};
}
}  // namespace platform

#include "platform/render/camera.h"

#include <cmath>

#include "platform/scene/transform.h"

namespace platform {
Matrix Camera::GetProjection(float aspect) const {
  const float zoom = 1 / std::tan(ToRadians(fieldOfView / 2));
  const float depth = (farPlane + nearPlane) / (farPlane - nearPlane);
  const float start = -2 * farPlane * nearPlane / (farPlane - nearPlane);
  return {{{{zoom / aspect, 0, 0, 0}, {0, zoom, 0, 0}, {0, 0, depth, 1}, {0, 0, start, 0}}}};
}

Matrix Camera::GetWorldToCamera() const {
  const Placement& eye = GetTransform().GetWorldPlacement();
  return Inverse(Matrix::Compose(eye.position, eye.rotation, Vector3::One));
}
}  // namespace platform

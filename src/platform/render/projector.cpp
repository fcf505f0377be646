#include "platform/render/projector.h"

#include "platform/render/lens.h"
#include "platform/scene/transform.h"

namespace platform {
Matrix Projector::GetWorldToView() const {
  const Lens lens{nearPlane, farPlane, fieldOfView, isOrthographic, orthographicSize, aspect};
  return lens.GetProjection() * GetTransform().GetWorldToEye();
}
}  // namespace platform

#include "platform/render/mesh_renderer.h"

#include "platform/scene/transform.h"

namespace platform {
Figure MeshRenderer::GetFigure() const {
  return mesh ? Figure{mesh->geometry, GetTransform().GetLocalToWorld()} : Figure();
}
}  // namespace platform

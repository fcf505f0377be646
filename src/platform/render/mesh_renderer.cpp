#include "platform/render/mesh_renderer.h"

#include "platform/scene/transform.h"

namespace platform {
Figure MeshRenderer::GetFigure() const {
  return mesh ? Figure{mesh->geometry, GetTransform().GetLocalToWorld()} : Figure();
}

Box MeshRenderer::GetBounds() const {
  return mesh ? GetTransform().GetLocalToWorld() * mesh->bounds : Renderer::GetBounds();
}
}  // namespace platform

#pragma once

#include "platform/render/mesh.h"
#include "platform/render/renderer.h"

namespace platform {
// The renderer of an object whose shape is rigid.
class MeshRenderer final : public Renderer {
 public:
  Figure GetFigure() const override;
  Box GetBounds() const override;

  Ref<Mesh> mesh;  // without one it draws nothing

 private:
  Ref<Mesh> GetRigidMesh() const override { return mesh; }
};
}  // namespace platform

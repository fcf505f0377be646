#pragma once

#include <vector>

#include "platform/render/mesh.h"
#include "platform/render/renderer.h"
#include "platform/scene/transform.h"

namespace platform {
// Draws a mesh that follows bones.
class SkinnedMeshRenderer final : public Renderer {
 public:
  // The mesh is bent now. What follows a bone that is missing here follows this object.
  Figure GetFigure() const override;
  Box GetBounds() const override;

  Ref<Mesh> mesh;  // without one it draws nothing
  Ref<Transform> rootBone;
  std::vector<Ref<Transform>> bones;  // in the order of the mesh's; there may be fewer

  // Puts into `places` where the bones of the mesh are now; for one without bones, where this object is.
  void PlaceBones(std::vector<Matrix>& places) const;

 private:
  Ref<Mesh> GetRigidMesh() const override;
  // True as soon as one bone is in the view, so the others need not be placed.
  bool IsIn(const Frustum& view) const override;
  Matrix GetBoneToWorld(size_t bone) const;
};
}  // namespace platform

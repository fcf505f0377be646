#pragma once

#include <vector>

#include "platform/render/mesh.h"
#include "platform/render/renderer.h"
#include "platform/scene/transform.h"

namespace platform {
// Draws a mesh that follows bones. So far it only knows them.
class SkinnedMeshRenderer final : public Renderer {
 public:
  Ref<Mesh> mesh;
  Ref<Transform> rootBone;
  std::vector<Ref<Transform>> bones;  // may be shorter than the mesh's list
};
}  // namespace platform

#pragma once

#include <vector>

#include "platform/render/mesh.h"
#include "platform/render/renderer.h"

namespace platform {
// Draws the particles of its object. So far it only knows their meshes.
class ParticleRenderer final : public Renderer {
 public:
  std::vector<Ref<Mesh>> meshes;
};
}  // namespace platform

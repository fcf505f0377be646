#pragma once

#include "platform/physics/collider.h"
#include "platform/render/mesh.h"

namespace platform {
class MeshCollider final : public Collider {
 public:
  Ref<Mesh> mesh;
};
}  // namespace platform

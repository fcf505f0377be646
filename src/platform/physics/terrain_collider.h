#pragma once

#include "platform/physics/collider.h"
#include "platform/render/terrain.h"

namespace platform {
// The ground of a terrain, as a body.
class TerrainCollider final : public Collider {
 public:
  Ref<Terrain> terrain;  // it has the heights
};
}  // namespace platform

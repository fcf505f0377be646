#pragma once

#include "platform/physics/collider.h"
#include "platform/render/terrain.h"

namespace platform {
// The ground of a terrain, as a body.
class TerrainCollider final : public Collider {
 public:
  Ref<Terrain> GetTerrain() const { return terrain; }  // the terrain has the heights
  void SetTerrain(Ref<Terrain> newTerrain);

 private:
  Form GetForm() const override { return GroundForm{terrain}; }
  void OnReshaped() { NoteChange(); }

  Ref<Terrain> terrain;
};
}  // namespace platform

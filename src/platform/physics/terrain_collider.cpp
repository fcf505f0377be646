/*
 * Takes OnReshaped off the old terrain while `terrain` still names it, then hooks it to the new
 * one.
 */
#include "platform/physics/terrain_collider.h"

namespace platform {
void TerrainCollider::SetTerrain(Ref<Terrain> newTerrain) {
  if (terrain) terrain->reshaped.Remove<&TerrainCollider::OnReshaped>(this);
  if (newTerrain) newTerrain->reshaped.Add<&TerrainCollider::OnReshaped>(this);
  Reshape(terrain, newTerrain);
}
}  // namespace platform

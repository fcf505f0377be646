#include "platform/physics/register_types.h"

#include "platform/physics/box_collider.h"
#include "platform/physics/capsule_collider.h"
#include "platform/physics/character_capsule.h"
#include "platform/physics/mesh_collider.h"
#include "platform/physics/sphere_collider.h"
#include "platform/physics/terrain_collider.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterPhysicsTypes(TypeRegistry& types) {
  types.Add<Collider, Component>("Collider").Saved("isTrigger", &Collider::isTrigger);
  types.Add<BoxCollider, Collider>("BoxCollider")
      .Saved("center", &BoxCollider::center)
      .Saved("size", &BoxCollider::size);
  types.Add<SphereCollider, Collider>("SphereCollider")
      .Saved("center", &SphereCollider::center)
      .Saved("radius", &SphereCollider::radius);
  types.Add<CapsuleCollider, Collider>("CapsuleCollider")
      .Saved("center", &CapsuleCollider::center)
      .Saved("radius", &CapsuleCollider::radius)
      .Saved("height", &CapsuleCollider::height);
  types.Add<CharacterCapsule, CapsuleCollider>("CharacterCapsule");
  types.Add<MeshCollider, Collider>("MeshCollider").Saved("mesh", &MeshCollider::mesh);
  types.Add<TerrainCollider, Collider>("TerrainCollider").Saved("terrain", &TerrainCollider::terrain);
}
}  // namespace platform

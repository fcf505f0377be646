/*
 * Tells the type registry which colliders there are, what each is derived from, and which of its
 * properties are saved. A property is a name with a getter and a setter, so a value that is set
 * through it, such as isTrigger, also reports the change to casts and triggers.
 */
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
  // Stands before the types that name it as their base, as CapsuleCollider does before
  // CharacterCapsule.
  types.Add<Collider, Component>("Collider").Saved("isTrigger", &Collider::IsTrigger, &Collider::SetTrigger);
  types.Add<BoxCollider, Collider>("BoxCollider")
      .Saved("center", &BoxCollider::GetCenter, &BoxCollider::SetCenter)
      .Saved("size", &BoxCollider::GetSize, &BoxCollider::SetSize);
  types.Add<SphereCollider, Collider>("SphereCollider")
      .Saved("center", &SphereCollider::GetCenter, &SphereCollider::SetCenter)
      .Saved("radius", &SphereCollider::GetRadius, &SphereCollider::SetRadius);
  types.Add<CapsuleCollider, Collider>("CapsuleCollider")
      .Saved("center", &CapsuleCollider::GetCenter, &CapsuleCollider::SetCenter)
      .Saved("radius", &CapsuleCollider::GetRadius, &CapsuleCollider::SetRadius)
      .Saved("height", &CapsuleCollider::GetHeight, &CapsuleCollider::SetHeight);
  // Has no properties of its own, since its form comes from the center, radius and height of its
  // base.
  types.Add<CharacterCapsule, CapsuleCollider>("CharacterCapsule");
  types.Add<MeshCollider, Collider>("MeshCollider")
      .Saved("mesh", &MeshCollider::GetMesh, &MeshCollider::SetMesh);
  types.Add<TerrainCollider, Collider>("TerrainCollider")
      .Saved("terrain", &TerrainCollider::GetTerrain, &TerrainCollider::SetTerrain);
}
}  // namespace platform

#include "platform/physics/register_types.h"

#include "platform/physics/box_collider.h"
#include "platform/physics/mesh_collider.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterPhysicsTypes(TypeRegistry& types) {
  types.Add<Collider, Component>("Collider").Saved("isTrigger", &Collider::isTrigger);
  types.Add<BoxCollider, Collider>("BoxCollider")
      .Saved("center", &BoxCollider::center)
      .Saved("size", &BoxCollider::size);
  types.Add<MeshCollider, Collider>("MeshCollider").Saved("mesh", &MeshCollider::mesh);
}
}  // namespace platform

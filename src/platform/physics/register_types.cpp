#include "platform/physics/register_types.h"

#include "platform/physics/box_collider.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterPhysicsTypes(TypeRegistry& types) {
  types.Add<Collider, Component>("Collider").Saved("isTrigger", &Collider::isTrigger);
  types.Add<BoxCollider, Collider>("BoxCollider")
      .Saved("center", &BoxCollider::center)
      .Saved("size", &BoxCollider::size);
}
}  // namespace platform

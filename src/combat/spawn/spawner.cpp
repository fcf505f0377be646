#include "combat/spawn/spawner.h"

#include "platform/core/not_built.h"

using platform::NotBuilt;

void Spawner::ThrowObject(int32_t /*id*/, platform::Vector3 /*place*/, const EntityCreature& /*caster*/) {
  NotBuilt::Log("Spawner.ThrowObject");
}
void Spawner::LayTrap(int32_t /*id*/, platform::Vector3 /*place*/, const EntityCreature& /*caster*/) {
  NotBuilt::Log("Spawner.LayTrap");
}

#pragma once

#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_creature.h"

// Does something with each creature in the world, in the order of their coming. That may end any of them.
template <class Deed> void ForEachCreature(const Deed& deed) {
  for (const platform::Ref<Entity>& entity : VornWorld::Entities().GetAll()) {
    const platform::Ref<EntityCreature> creature = entity.As<EntityCreature>();
    if (creature && creature->isInWorld) deed(*creature);
  }
}

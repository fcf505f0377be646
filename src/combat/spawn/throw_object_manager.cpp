#include "combat/spawn/throw_object_manager.h"

#include "platform/core/not_built.h"

void ThrowObjectManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  platform::NotBuilt::Log("ThrowObjectManager.InitData");
}

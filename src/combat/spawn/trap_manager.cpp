#include "combat/spawn/trap_manager.h"

#include "platform/core/not_built.h"

void TrapManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  platform::NotBuilt::Log("TrapManager.InitData");
}

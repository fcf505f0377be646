#include "combat/managers/pooled_manager.h"

#include <utility>

#include "engine/core/world/vorn_world.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_creature.h"

using platform::Action;

void PooledManager::SetOwner(EntityCreature& creature) { owner = creature; }

void PooledManager::Release() {
  ++stays;
  isLooping = false;
  owner = nullptr;
}

void PooledManager::StartLooping(std::string_view updateName) {
  isLooping = true;
  if (!std::exchange(isRegistered, true))
    VornWorld::RegisterUpdate(updateName, Action<>::Of<&PooledManager::Step>(this));
}

// The managers of a kind share one list of calls, which an exception would end.
void PooledManager::Step() {
  if (!isLooping) return;
  platform::RunLogged([this] { return fmt::format("a manager of entity {}", owner ? owner->id : 0); },
                      [this] { Update(); });
}

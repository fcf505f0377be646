#pragma once

#include "combat/managers/pooled_manager.h"

// Lets a trap lie in wait. Not built yet: it does nothing, and warns.
class TrapManager final : public PooledManager {
 public:
  void SetOwner(EntityCreature& creature) override;
};

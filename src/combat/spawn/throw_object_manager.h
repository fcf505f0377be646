#pragma once

#include "combat/managers/pooled_manager.h"

// Lets a thrown object fly. Not built yet: it does nothing, and warns.
class ThrowObjectManager final : public PooledManager {
 public:
  void SetOwner(EntityCreature& creature) override;
};

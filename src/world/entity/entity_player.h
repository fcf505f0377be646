#pragma once

#include "platform/core/singleton.h"
#include "world/entity/entity_creature.h"

// The local player. Nobody makes one yet.
class EntityPlayer : public EntityCreature {
 public:
  struct Players {
    platform::Ref<EntityPlayer> Player;
    platform::Ref<EntityPlayer> ShowPlayer;  // the copy that previews of skills use
  };
  static Players& Shared() { return platform::Singleton<Players>(); }
};

#pragma once

#include "platform/core/singleton.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

// The local player. Nobody makes one yet.
class EntityPlayer : public EntityCreature, public SteeredPlayer {
 public:
  struct Players {
    platform::Ref<EntityPlayer> Player;
    platform::Ref<EntityCreature> ShowPlayer;  // his copy, on which previews show skills
  };
  static Players& Shared() { return platform::Singleton<Players>(); }

  void OnEnterWorld() override {
    ThePlayer() = this;
    EntityCreature::OnEnterWorld();
  }
};

#pragma once

#include "platform/core/singleton.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

// The local player. Nobody makes one yet.
class EntityPlayer : public EntityCreature, public SteeredPlayer {
 public:
  struct State {
    platform::Ref<EntityPlayer> Player;
    platform::Ref<EntityCreature> ShowPlayer;  // his copy, on which previews show skills
    bool battleServerMode = true;              // the server decides fights, and not the client
    bool isLibraMode = false;                  // levels count in another way for damage
    bool pauseSyncPos = false;                 // nobody's place goes to the server
  };
  static State& Shared() { return platform::Singleton<State>(); }

  void OnEnterWorld() override {
    ThePlayer() = this;
    EntityCreature::OnEnterWorld();
  }
};

#pragma once

#include "combat/death/actor_death_base.h"

// The body falls where it stands.
class ActorDeath final : public ActorDeathBase {
 public:
  explicit ActorDeath(ActorDeathController& controller);

 private:
  void OnEnterDisappear() override;
};

#pragma once

#include "act/actor/act_actor.h"

// A character, but only while he serves the same creature. Once his model has gone to its pool, whatever was
// meant for him must not reach the next one.
class CharacterLife {
 public:
  CharacterLife() = default;
  explicit CharacterLife(ACTActor& actor) : actor(actor), life(actor.GetLife()) {}

  // Null once that life is over.
  ACTActor* Get() const { return actor && actor->GetLife() == life ? actor.Get() : nullptr; }

 private:
  platform::Ref<ACTActor> actor;
  uint32_t life = 0;
};

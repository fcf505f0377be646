#pragma once

#include "act/actor/characters_test.h"
#include "combat/death/actor_death_controller.h"
#include "world/entity/entity_creature.h"

namespace combat {
// Creatures with models that can die, on a flat ground, in frames of a quarter of a second.
class DeathsTest : public act::CharactersTest {
 protected:
  static constexpr float Tick = 0.25f;
  static constexpr int32_t Record = 7;    // of their models
  static constexpr int32_t Toad = 1002;   // a monster that flies when it is struck down
  static constexpr int32_t Dummy = 1006;  // one that doesn't

  // A creature as the world makes it, which loses its model as in the world.
  struct Mortal : EntityCreature {
    explicit Mortal(Ref<ACTActor> model);
    void Leave(bool canRelease = true);

    Ref<ActorDeathController> death;
  };

  DeathsTest();

  static void Step(int frames = 1) { ActTest::Step(Tick, frames); }
  Ref<ACTActor> MakeModel(Vector3 position = {}) const;
  // True for a model that is neither in the pool nor destroyed.
  static bool IsThere(Ref<ACTActor> actor) { return actor && actor->GetOwner().IsActiveInTree(); }
};
}  // namespace combat

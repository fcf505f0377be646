#pragma once

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "world/player/players_test.h"

namespace combat {
// Creatures on level ground whose managers step alone, so that a test sees what speeds they set, and not what
// the frame makes of them.
class MoversTest : public world::PlayersTest {
 protected:
  // A wolf at (2, 0, 0) that makes 5 m/s, with its model.
  Ref<EntityCreature> Come(uint32_t tag = 0);
  // The player, with a model and the same speed. The camera looks along z.
  static Ref<EntityPlayer> ComeAsPlayer();

  static void StepMoves(float seconds);

  static Vector3 SpeedOf(const EntityCreature& creature);  // as its model is told
};
}  // namespace combat

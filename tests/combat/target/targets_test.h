#pragma once

#include <string_view>

#include "combat/target/player_lock_target_manager.h"
#include "world/player/players_test.h"

namespace combat {
// The player stands at the origin, and his side is 1. Nobody moves by himself.
class TargetsTest : public world::PlayersTest {
 protected:
  // Maps of the sample. Only the arena shows who is hostile, and there levels don't matter.
  enum Map : int32_t { Camp = 1, Marsh = 2, Arena = 3 };

  TargetsTest() { Come(); }

  // The player, who may have been there before.
  void Come();
  // Somebody of side 2 with a model, so many metres to the east.
  Ref<EntityCreature> Meet(std::string_view type, float distance);

  Ref<EntityPlayer> player;
  Ref<PlayerLockTargetManager> lock;

 private:
  static Ref<ACTActor> MakeModel();
};
}  // namespace combat

/*
 * Sets up the scene for the target tests: a player with his lock manager, and creatures at a
 * chosen distance. Both get a disabled model.
 */
#include "combat/target/targets_test.h"

#include "act/actor/act_actor.h"

namespace combat {
using namespace platform;

// Replaces player and lock together, since the lock manager belongs to the player who has just
// entered.
void TargetsTest::Come() {
  player = Enter();
  lock = player->lockTargetManager.get();
  player->actor = MakeModel();
  player->faction_id = 1;
  player->SetMapId(Camp);
}

Ref<ACTActor> TargetsTest::MakeModel() {
  const Ref<ACTActor> model = SceneObject::Create("model")->Add<ACTActor>();
  model->SetEnabled(false);  // it stays where it is
  return model;
}

Ref<EntityCreature> TargetsTest::Meet(std::string_view type, float distance) {
  const Ref<EntityCreature> creature =
      Arrive(type, {{"faction_id", uint8_t{2}}, {"cur_hp", int64_t{50}}, {"max_hp", int64_t{50}}});
  creature->actor = MakeModel();
  creature->position = {distance, 0, 0};
  return creature;
}
}  // namespace combat

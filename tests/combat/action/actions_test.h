#pragma once

#include <string_view>

#include "combat/skill/casts_test.h"

namespace combat {
// Actions, without the casts that bring them about. The client judges them. The player stands at the origin
// and looks north, where 5 m ahead the wolf does so, too. They are enemies, have their models, and nothing
// draws them to the ground. Each has 1000 hit points, and a blow takes 100.
class ActionsTest : public CastsTest {
 protected:
  ActionsTest();

  // Sets the row of an action to these cells.
  static void DefineAction(int32_t id, std::string_view cells);
  // An action that strikes all enemies within 9 m, if the cells don't say otherwise.
  static void DefineBlow(int32_t id, std::string_view cells = {});
  // Begins the action in the call.
  static void Begin(const Ref<EntityCreature>& caster, int32_t action,
                    const Ref<EntityCreature>& target = nullptr);

  // Another enemy like the wolf.
  Ref<EntityCreature> Meet(Vector3 place, uint32_t tag = 0);
  static void Put(const Ref<EntityCreature>& creature, Vector3 place);

  static constexpr int32_t Skill = 1;  // that of all actions

 private:
  static void Prepare(const Ref<EntityCreature>& creature, int32_t model, uint8_t camp);
};
}  // namespace combat

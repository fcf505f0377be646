#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "combat/buff/buffs_test.h"
#include "combat/skill/skill_manager.h"

namespace combat {
// The player and a wolf cast skills. The buffs of these tell when something happens.
class CastsTest : public BuffsTest {
 protected:
  CastsTest();

  // Sets the row of a skill to these cells.
  static void DefineSkill(int32_t id, std::string_view cells);
  enum Judge { Client, Server };
  void Set(Judge judge) const;  // of all casts from now on

  static bool Cast(const Ref<EntityCreature>& caster, int32_t skill) {
    return caster->skillManager->PlaySkill(skill);
  }

  // What the client has asked of the server since the last call, as "break_spell_req|7".
  std::vector<std::string> TakeRequests();

  const Ref<EntityPlayer> player = Enter();
};
}  // namespace combat

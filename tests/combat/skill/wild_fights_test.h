#pragma once

#include <fmt/ranges.h>

#include <string>
#include <vector>

#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "support/chance.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace combat {
// The player and some monsters, whose buffs and scripts cast again, break and release casts, change who
// judges, and end or revive anybody, whenever a script is called.
class WildFightsTest : public world::PlayersTest {
 protected:
  // Skills have the ids from 1 on. The deeds are buffs that do something, and end only by their time.
  static constexpr int32_t Skills = 8, FirstDeed = 100, Deeds = 6;

  WildFightsTest() { Run(Script); }
  void Play(int seed);

  static std::vector<Ref<EntityCreature>> Present();
  static int32_t AnySkill() { return 1 + test::Below(Skills); }
  static int32_t AnyDeed() { return FirstDeed + test::Below(Deeds); }

 private:
  static const char* const Script;

  void ChangeSomething();
  static void DefineDeeds();
  static bool IsExpected(std::string_view line);
  void CalmDown();

  virtual void DefineSkills() = 0;
  virtual void Prepare(EntityCreature& /*newcomer*/) {}
  virtual void Disturb(EntityCreature& it) = 0;
  virtual void Check(const EntityCreature& it) = 0;  // after each frame
  // After the game, when nobody does anything by himself any more.
  virtual void CheckQuiet() = 0;
};
}  // namespace combat

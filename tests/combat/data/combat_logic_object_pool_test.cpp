/*
 * Checks the pool that hands out skill and action records by id. It reads a row at the first
 * request and keeps the record until ClearAllData(), even an empty one for an unknown id, while
 * malformed rows fail anew at each request. Actions are handed back to the pool after use, and one
 * created later must show nothing of the last cast.
 */
#include "combat/data/combat_logic_object_pool.h"

#include "combat/action/skill_action.h"
#include "combat/action/skill_action_server.h"
#include "combat/skill/skill_data.h"
#include "platform/core/clock.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace combat {
namespace {
using Pool = CombatLogicObjectPool;
using test::AddRows, test::Lines, test::Raises;

using CombatRecords = test::GameTest;

TEST_F(CombatRecords, AreReadOnceUntilTheyAreCleared) {
  AddRows("spell", {"<id>77</id><group>1</group>"});
  AddRows("spell_action", {"<id>77</id><dmg_type>1</dmg_type>"});
  const auto skill = Pool::GetSkillData(77);
  const auto action = Pool::GetSkillActionData(77);
  // The table changes while the pool holds its record, so the old pointer is still expected until
  // the pool is cleared.
  AddRows("spell", {"<id>77</id><group>2</group>"});
  AddRows("spell_action", {"<id>77</id><dmg_type>2</dmg_type>"});
  EXPECT_EQ(Pool::GetSkillData(77), skill);
  EXPECT_EQ(Pool::GetSkillActionData(77), action);
  Pool::ClearAllData();
  EXPECT_EQ(Pool::GetSkillData(77)->group, 2);
  EXPECT_EQ(Pool::GetSkillActionData(77)->dmg_type, 2);
}

TEST_F(CombatRecords, AreEmptyForUnknownIds) {
  for (int time = 0; time < 2; ++time) {
    EXPECT_FALSE(Pool::GetSkillData(77)->IsKnown());
    EXPECT_EQ(Pool::GetSkillActionData(77)->actionID, 0);
  }
  EXPECT_THAT(TakeLog(), Lines("SkillData Key Error:77", "SkillActionData Key Error:77")) << "once each";
}

TEST_F(CombatRecords, FailAtEachRequestIfTheyAreMalformed) {
  AddRows("spell", {"<id>77</id><cd>1,x</cd>"});
  AddRows("spell_action", {"<id>77</id><effect_events_s>3001,{0}</effect_events_s>"});
  for (int time = 0; time < 2; ++time) {
    EXPECT_THAT([] { Pool::GetSkillData(77); }, Raises("skill 77: "));
    // The || reaches the second creator only because the first gives null. Both must run, as each
    // logs two messages and the check below expects four per round.
    EXPECT_FALSE(Pool::CreateSkillAction(77) || Pool::CreateSkillActionServer(77));
    const auto first = testing::HasSubstr("SkillActionData init error:77");
    const auto then = testing::HasSubstr("skill action 77: \"3001,{0}\"");
    EXPECT_THAT(TakeLog(), testing::ElementsAre(first, then, first, then));
  }
}

TEST_F(CombatRecords, GiveActionsThatHaveForgottenTheirLastCast) {
  AddRows("spell_action", {"<id>77</id>"});
  std::unique_ptr<SkillAction> action = Pool::CreateSkillAction(77);
  // Fills a target, a main target and a modifier, so that each of them would show below if it were
  // carried over.
  action->assignTargetID = 5;
  action->SetMainTarget(6);
  action->AddModifier(action->row);
  Pool::ReleaseSkillAction(std::move(action));
  platform::Clock::Advance(1);
  action = Pool::CreateSkillAction(77);
  EXPECT_EQ(action->assignTargetID, 0u);
  EXPECT_EQ(action->mainTargetID(), 0u);
  EXPECT_TRUE(action->modifiers.empty());
}
}  // namespace
}  // namespace combat

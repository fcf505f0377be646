/*
 * Checks the factors SkillCalculate puts into damage: its type with critical hits and strikes, the
 * skill's level, who fights whom, and the special conditions of an action. The TypeDamage tests
 * use two fighters with attributes set by hand and change the action's row in place between calls,
 * so the order of steps within a test matters. The buff test adds buffs to a creature instead.
 */
#include <map>

#include "combat/action/skill_action.h"
#include "combat/buff/buffs_test.h"
#include "combat/damage/skill_calculate.h"
#include "support/game_test.h"

namespace combat {
namespace {
using Calculate = SkillCalculate;

// Takes its attributes from a map, where one that isn't set reads as 0. It counts as a player
// until a test changes entityType.
struct Fighter final : EntityCreature {
  Fighter() { entityType = "Avatar"; }
  float GetAttribute(int32_t id) const override {
    const auto found = attributes.find(id);
    return found == attributes.end() ? 0 : found->second;
  }

  std::map<int32_t, float> attributes;
};

class TypeDamage : public test::GameTest {
 protected:
  TypeDamage() {
    test::AddRows("spell_action", {"<id>77</id>"});
    action.Reset(std::make_shared<SkillActionData>(77));
  }

  Fighter attacker, defender;
  SkillAction action;
};

TEST_F(TypeDamage, IsStruckThroughTheDefence) {
  // The last type gets half more, and three quarters of it come through. Those behind it are no types.
  attacker.attributes = {{125, 0.5f}, {126, 9}, {145, 0.125f}, {146, 9}};
  // For type 6, the attacker's 125 raises 210 to 315, and 135 less the attacker's 145 takes off
  // 0.375 - 0.125 = 0.25. The 9s under 126, 146 and 136 would belong to a type 7 and must not
  // count.
  defender.attributes = {{130, 1}, {135, 0.375f}, {136, 9}};
  // A strike of 3 passes the defence of type 6: 315 * 3 = 945. With a critical factor of 5 the
  // defended 236.25 * 5 = 1181.25 is more and is taken, though the flag stays 2. Type 5 strikes
  // without a flag, and type 1 doesn't strike, so its defence of 1 leaves 0.
  const struct {
    int32_t type;
    float critical, strike, damage;
    uint8_t flag;
  } cases[] = {
      {6, 1, 1, 236.25f, 0}, {6, 2, 1, 472.5f, 1},  // 210 * 1.5 * 0.75
      {6, 1, 3, 945, 2},     {6, 5, 3, 1181.25f, 2}, {5, 1, 3, 630, 0}, {7, 1, 1, 210, 0}, {1, 1, 3, 0, 0},
  };
  for (const auto& [type, critical, strike, damage, flag] : cases) {
    const SkillTypeDamage result = Calculate::CalculateTypeDamage(attacker, defender,
                                                                  {.damageType = type,
                                                                   .damageBase = 100,
                                                                   .spellPer = 2,
                                                                   .spellAdd = 10,
                                                                   .critFactor = critical,
                                                                   .strikeFactor = strike});
    EXPECT_FLOAT_EQ(result.curDmg, damage) << type << " " << critical << " " << strike;
    EXPECT_EQ(result.damageFlag, flag) << type << " " << critical << " " << strike;
  }
}

TEST_F(TypeDamage, FollowsTheSkillsLevel) {
  test::AddRows("spell",
                {"<id>70</id>", "<id>71</id><sp_level>1</sp_level>", "<id>79</id><sp_level>9</sp_level>"});
  using Floats = SkillActionData::Floats;
  SkillActionData& data = *action.row;
  data.dmgTypesRate = {1, 2};
  data.dmgTypesAdd = {3, 4};
  const auto expect = [&](int32_t skill, const Floats& rates, const Floats& added) {
    action.skillID = skill;
    EXPECT_EQ(Calculate::CalcDmgTypesRate(action), rates) << skill;
    EXPECT_EQ(Calculate::CalcDmgTypesAdd(action), added) << skill;
  };
  expect(71, {0, 0}, {0, 0});
  data.dmgRateLvlFactors = {5000, 20000};
  data.dmgAddLvlFactors = {10, 20, 30};
  // A skill without a level gets zeros. Level 1 takes the first factors: 5000 counts as 0.5, while
  // 10 is used as it is. Level 9 is past both lists and takes the last of each, 20000 and 30.
  expect(70, {0, 0}, {0, 0});
  expect(71, {0.5f, 1}, {30, 40});
  expect(79, {2, 4}, {90, 120});
}

TEST_F(TypeDamage, DependsOnWhoFightsWhom) {
  // Each attribute holds its own id, so a result tells which one was read: 162 or 174 plus the
  // vocation. Vocations 0 and 5 read none.
  for (int32_t id = 150; id < 180; ++id) attacker.attributes[id] = static_cast<float>(id);
  const std::tuple<uint16_t, float, float> classes[] = {{0, 0, 0}, {1, 163, 175}, {4, 166, 178}, {5, 0, 0}};
  for (const auto& [vocation, more, less] : classes) {
    defender.vocation = vocation;
    EXPECT_EQ(Calculate::GetDmgARCorrect(attacker, defender), more) << vocation;
    EXPECT_EQ(Calculate::GetDmgRRCorrect(attacker, defender), less) << vocation;
  }
  attacker.attributes = {{152, 0.5f}, {153, 0.25f}};
  // This is (1 + 0.5) * (1 - 0.25), with both numbers from the attacker.
  EXPECT_EQ(Calculate::GetPvpCorrect(attacker, defender), 1.125f);
  EXPECT_EQ(Calculate::GetLevelCorrect(attacker, defender), 1);

  defender.vocation = 1;
  defender.entityType = "Dummy";
  EXPECT_EQ(Calculate::GetDmgARCorrect(attacker, defender), 0);
  EXPECT_EQ(Calculate::GetPvpCorrect(attacker, defender), 1);
  const std::pair<uint16_t, float> levels[] = {{1, 1}, {15, 1}, {25, 0.5f}, {100, 0.1f}};
  attacker.SetLevel(10);
  for (const auto& [level, factor] : levels) {
    defender.SetLevel(level);
    EXPECT_FLOAT_EQ(Calculate::GetLevelCorrect(attacker, defender), factor) << level;
  }
}

TEST_F(TypeDamage, GrowsInWhatTheActionIsMadeFor) {
  SkillActionData& data = *action.row;
  const auto factor = [&](int32_t targets = 1) {
    return Calculate::GetActionSpecialFactor(attacker, defender, action, targets);
  };
  data.dmgSpecialArg = {100, 300, 2, 3};
  EXPECT_EQ(factor(), 1);

  data.dmgSpecialType = 1;
  // The first two arguments are distances in hundredths and the last two their factors. A limit
  // counts as soon as it is reached, so 1 already gives 2. The 50 in the second coordinate must
  // not count.
  const std::pair<float, float> distances[] = {{0.5f, 1}, {1, 2}, {2.5f, 2}, {3, 3}, {30, 3}};
  for (const auto& [distance, expected] : distances) {
    defender.position = {distance, 50, 0};
    EXPECT_EQ(factor(), expected) << distance;
  }

  data.dmgSpecialType = 3;
  data.dmgSpecialArg = {1, 3, 0.75f, 0.5f};
  for (const auto& [targets, expected] : {std::pair(1, 0.75f), {3, 0.5f}, {4, 0.25f}})
    EXPECT_EQ(factor(targets), expected) << targets;
}

using DamageByBuffs = BuffsTest;

TEST_F(DamageByBuffs, GrowsWithEachThatTheTargetHas) {
  test::AddRows("spell_action", {"<id>77</id><dmg_special_type>2</dmg_special_type>"
                                 "<dmg_special_arg>1,2,4,3,5,7</dmg_special_arg>"});
  SkillAction action;
  action.Reset(std::make_shared<SkillActionData>(77));
  const auto factor = [&] { return Calculate::GetActionSpecialFactor(*wolf, *wolf, action, 1); };
  EXPECT_EQ(factor(), 1);
  // The first three arguments are ids of buffs and the last three their factors, which multiply:
  // buffs 1 and 4 give 3 * 7 = 21. Buff 5 changes nothing, since the 5 is a factor here and not an
  // id.
  for (const auto& [buff, expected] : {std::pair(1, 3), {4, 21}, {5, 21}}) {
    Define(buff, "");
    Add(buff);
    EXPECT_EQ(factor(), expected) << buff;
  }
}
}  // namespace
}  // namespace combat

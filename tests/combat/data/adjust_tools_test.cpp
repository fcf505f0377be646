/*
 * Checks how modifiers change the numbers, lists and maps of skill and action records. Tables of
 * cases fix what each adjusting type does to a value. The later tests follow whole records:
 * AdjustSkill and AdjustSkillAction pick the modifiers that name the record, and Effective applies
 * them one after another to a single field, so their order decides the result.
 */
#include "combat/data/adjust_tools.h"

#include <cmath>

#include "combat/action/skill_action_data.h"
#include "combat/data/combat_data_tools.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_data.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace combat {
namespace {
using Pool = CombatLogicObjectPool;
using Cell = CombatDataTools::Cell;

TEST(ModifiedNumbers, FollowTheType) {
  // Type 1 replaces, 2 adds and 3 multiplies, while 0, 4 and 99 keep the source. An adjustment of
  // 0 changes nothing, so -99 is what sets a number to 0, even for type 1.
  const struct {
    int32_t source, adjusting, type, expected;
  } cases[] = {
      {10, 5, 1, 5},  {10, 5, 2, 15},  {10, 5, 3, 50}, {10, 5, 9, 0},  {10, -5, 9, 10}, {10, 5, 4, 10},
      {10, 5, 0, 10}, {10, 5, 99, 10}, {10, 0, 1, 10}, {10, 0, 3, 10}, {10, -99, 0, 0}, {10, -99, 1, 0},
  };
  for (const auto& [source, adjusting, type, expected] : cases) {
    EXPECT_EQ(AdjustTools::Adjust(source, adjusting, type), expected) << adjusting << " " << type;
    const auto real = [](int32_t value) { return static_cast<float>(value); };
    EXPECT_EQ(AdjustTools::Adjust(real(source), real(adjusting), type), real(expected))
        << adjusting << " " << type;
  }
  EXPECT_EQ(AdjustTools::Adjust(10.0f, NAN, 1), 10);
  // Results that would overflow stop at the limits of int32_t instead of wrapping.
  EXPECT_EQ(AdjustTools::Adjust(INT32_MAX, 2, 2), INT32_MAX);
  EXPECT_EQ(AdjustTools::Adjust(INT32_MIN, 2, 3), INT32_MIN);
}

// Lists and maps, as cells. No cell is an empty one.
struct Case {
  Cell source, adjusting;
  int32_t type;
  Cell expected;
};

template <class Parse> void Expect(const Parse& parse, const std::vector<Case>& cases) {
  for (const auto& [source, adjusting, type, expected] : cases) {
    EXPECT_EQ(*AdjustTools::Adjust(Merged(parse(source)), Merged(parse(adjusting)), type), parse(expected))
        << std::string(source) << " by " << std::string(adjusting) << " of type " << type;
  }
}

TEST(ModifiedLists, FollowTheType) {
  // Types 2 and 3 go element by element: surplus source elements stay as they are and surplus
  // adjusting ones are dropped. Types 4 and 5 apply the first adjusting number to the whole list,
  // so 10 turns 1,2,3 into 11,12,13 or 10,20,30.
  Expect([](const Cell& cell) { return CombatDataTools::ParseListInt(cell); },
         {{"1,2,3", "10,20", 1, "10,20"},
          {"1,2,3", "10,20", 2, "11,22,3"},
          {"1,2,3", "10,20", 3, "10,40,3"},
          {"1,2", "10,20,30", 3, "10,40"},
          {"1,2,3", "10,20", 4, "11,12,13"},
          {"1,2,3", "10,20", 5, "10,20,30"},
          {"1,2,3", "10,20", 6, "1,2,3,10,20"},
          {"1,2,3", "10,20", 7, "1,2,3"},
          {"1,2,3", nullptr, 1, "1,2,3"}});
  Expect([](const Cell& cell) { return CombatDataTools::ParseListFloat(cell); },
         {{"1.5,2", "0.5", 5, "0.75,1"}});
}

class ModifiedMaps : public test::GameTest {
 protected:
  static auto Numbers(const Cell& cell) { return CombatDataTools::ParseDictionaryIntInt(cell); }
};

TEST_F(ModifiedMaps, FollowTheType) {
  // Types 2 and 3 touch only keys that both maps have. Types 4 and 5 apply the value under key 1
  // to the whole map, so 1:4 turns 1:5;7:2 into 1:9;7:6 or 1:20;7:8. Type 7 removes the named
  // keys, and 8 overwrites or adds them. A null source stays null even where key 1 is lacking.
  Expect(Numbers, {{"1:5;7:2", "7:3", 1, "7:3"},
                   {"1:5;7:2", "7:3;8:1", 2, "1:5;7:5"},
                   {"1:5;7:2", "7:3;8:1", 3, "1:5;7:6"},
                   {"1:5;7:2", "7:3;1:4", 4, "1:9;7:6"},
                   {"1:5;7:2", "7:3;1:4", 5, "1:20;7:8"},
                   {"1:5;7:2", "7:0;8:0", 7, "1:5"},
                   {"1:5;7:2", "7:9;8:1", 8, "1:5;7:9;8:1"},
                   {"1:5;7:2", "7:3", 0, nullptr},
                   {"1:5;7:2", "7:3", 9, nullptr},
                   {"1:5;7:2", nullptr, 9, "1:5;7:2"},
                   {nullptr, "7:3", 5, nullptr}});
  EXPECT_THAT([] { AdjustTools::Adjust(Merged(Numbers("7:2")), Merged(Numbers("7:3")), 5); },
              test::Raises("no key 1"));

  // Drops earlier messages, so that the one below can only come from type 6, which overwrites key
  // 7 as type 8 does but reports it.
  TakeInfo();
  Expect(Numbers, {{"1:5;7:2", "7:9;8:1", 6, "1:5;7:9;8:1"}});
  EXPECT_THAT(TakeInfo(), test::Lines("GetFireCosts调整技能key重复。key = 7, src = 2, new = 9."));

  // Types 2 and 5 combine lists element by element: 3 + 10 = 13, and the surplus 20 is dropped.
  // With type 6 the new list replaces the old one.
  Expect([](const Cell& cell) { return CombatDataTools::ParseDictionaryIntListInt(cell); },
         {{"1:1,2;7:3", "7:10,20", 2, "1:1,2;7:13"},
          {"1:1,2;7:3", "1:10", 5, "1:10,2;7:30"},
          {"1:1,2;7:3", "7:10,20", 6, "1:1,2;7:10,20"}});
}

// ---- Which rows ----

class Modifiers : public test::GameTest {
 protected:
  // A skill of group 5, a modifier that adds to its costs by its id, and one that replaces them by its group.
  enum : int32_t { Skill = 1, Adding, Replacing, OfOthers, Broken, Missing };
  Modifiers() {
    // Row 4 names the skill's id as a group and its group as an id, so it would fit only if the
    // two were mixed up.
    test::SetRows("spell", {"<id>1</id><group>5</group><cost>10</cost><events_s>1,1,0</events_s>",
                            "<id>2</id><adjust_spell>8,1</adjust_spell><adjust_type>2</adjust_type>"
                            "<cost>3</cost><events_s>2,1,0</events_s>",
                            "<id>3</id><adjust_sp_group>5</adjust_sp_group><adjust_type>1</adjust_type>"
                            "<cost>20</cost>",
                            "<id>4</id><adjust_sp_group>1</adjust_sp_group><adjust_spell>5</adjust_spell>",
                            "<id>5</id><cd>x</cd>"});
    cast.row = Pool::GetSkillData(Skill);
  }

  ModifiedRow<SkillData> cast;
};

TEST_F(Modifiers, CountInTheirOrder) {
  EXPECT_EQ(&*Effective<&SkillData::cd>(cast), &cast.row->cd) << "the record's own";
  EXPECT_EQ(EffectiveEvents(cast).front().mainID, 1);

  // Modifiers for others, broken or unknown ones and the second Adding are left out. The cost then
  // goes to 10 + 3 = 13 and is replaced by 20.
  AdjustTools::AdjustSkill(cast, {OfOthers, Adding, Broken, Missing, Replacing, Adding});
  EXPECT_THAT(TakeLog(), test::Lines("the skill 5 as a modifier", "SkillData Key Error:6"));
  EXPECT_THAT(cast.modifiers,
              testing::ElementsAre(Pool::GetSkillData(Adding), Pool::GetSkillData(Replacing)));
  EXPECT_EQ(Effective<&SkillData::energyCost>(cast), 20);
  EXPECT_EQ(EffectiveEvents(cast).front().mainID, 2) << "the last that has any";
  Pool::ClearAllData();
  AdjustTools::AdjustSkill(cast, {Adding});
  EXPECT_THAT(cast.modifiers, testing::SizeIs(2)) << "one that is read anew is the same";

  cast.modifiers.clear();
  cast.heedsPriority = true;
  Pool::GetSkillData(Replacing)->adjustPriority = 1;
  AdjustTools::AdjustSkill(cast, {Adding, Replacing});
  // The modifier with priority 1 now goes first: 20, then 20 + 3 = 23.
  EXPECT_EQ(Effective<&SkillData::energyCost>(cast), 23);
}

TEST_F(Modifiers, OfActionsNameThem) {
  test::SetRows("spell_action", {"<id>1</id><fire_delay_time>100</fire_delay_time>",
                                 "<id>2</id><adjust_action>8,1</adjust_action><adjust_type>2</adjust_type>"
                                 "<fire_delay_time>50</fire_delay_time>",
                                 "<id>3</id><adjust_action>2</adjust_action><adjust_type>1</adjust_type>"
                                 "<fire_delay_time>70</fire_delay_time>"});
  ModifiedRow<SkillActionData> action{Pool::GetSkillActionData(1), {}};
  // Modifier 3 names action 2, not action 1, so it is left out and doesn't change modifier 2
  // either: 100 + 50 = 150.
  AdjustTools::AdjustSkillAction(action, {3, 2});
  EXPECT_EQ(Effective<&SkillActionData::fireDelayTime>(action), 150);
}
}  // namespace
}  // namespace combat

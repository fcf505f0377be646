/*
 * Checks lookups of monsters, vocations, transformations and wings against small tables. Most
 * tests set the rows they need and compare each getter with its column, including units, flags and
 * cells left empty. The others cover how long a row lives after a reload and when rows are read at
 * all.
 */
#include "config/lookups/creature_lookups.h"

#include "config/tables/xml_manager.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre;
using CreatureLookupsTest = GameTest;

// Lengths are stored in hundredths of a metre, so 150 gives 1.5. The differing type 9 would show
// if the wrong column were read, and a flag of 2 counts as not set.
TEST_F(CreatureLookupsTest, AMonsterIsMeasuredInMetresAndOnly1SetsItsFlags) {
  SetRows("monster",
          {"<id>1</id><type>9</type><monster_type>3</monster_type><be_hit_radius>150</be_hit_radius>"
           "<be_hit_height>225</be_hit_height><show_damage>1</show_damage><die_fly>2</die_fly>",
           "<id>2</id><show_damage>2</show_damage><die_fly>1</die_fly>"});
  EXPECT_EQ(monster_helper::GetMonsterType(1), 3);
  EXPECT_EQ(monster_helper::GetBeHitRadius(1), 1.5f);
  EXPECT_EQ(monster_helper::GetBeHitHeight(1), 2.25f);
  for (const int32_t id : {1, 2}) {
    EXPECT_EQ(monster_helper::GetShowDamage(id), id == 1);
    EXPECT_EQ(monster_helper::GetShowDeathFly(id), id == 2);
  }
}

TEST_F(CreatureLookupsTest, ALookupSeesAReloadAndAHeldRowOutlivesIt) {
  SetRows("monster", {"<id>1</id><monster_type>3</monster_type>"});
  const auto held = monster_helper::GetMonsterData(1);
  // This replaces the table's rows, but the held pointer keeps the old one alive with its old
  // value.
  SetRows("monster", {"<id>1</id><monster_type>4</monster_type>"});
  EXPECT_EQ(monster_helper::GetMonsterType(1), 4);
  EXPECT_EQ(held->__monster_type, 3);
}

TEST_F(CreatureLookupsTest, AVocationGivesEachOfItsColumns) {
  using Role = role_data_helper;
  // All values differ, so two getters with swapped columns can't pass.
  SetRows("role_data", {"<id>1</id><model>11</model><speed>12</speed><default_cloth>13</default_cloth>"
                        "<default_head>14</default_head><default_weapon>15</default_weapon>"
                        "<city_controller>city</city_controller><combat_controller>combat</combat_controller>"
                        "<ui_controller>ui</ui_controller><create_controller>create</create_controller>",
                        "<id>2</id>"});
  EXPECT_THAT((std::vector{Role::GetModel(1), Role::GetSpeed(1), Role::GetDefaultCloth(1),
                           Role::GetDefaultHead(1), Role::GetDefaultWeapon(1)}),
              ElementsAre(11, 12, 13, 14, 15));
  EXPECT_THAT((std::vector{Role::GetCityControllerPath(1), Role::GetCombatControllerPath(1),
                           Role::GetUIControllerPath(1), Role::GetCreateControllerPath(1)}),
              ElementsAre("city", "combat", "ui", "create"));
  // An empty cell gives an empty path, which a caller can't tell from a null text here.
  EXPECT_EQ(Role::GetCityControllerPath(2), "");
}

TEST_F(CreatureLookupsTest, ATransformationHasAModelAndSpells) {
  SetRows("transform",
          {"<id>1</id><model>7</model><spell>4,5</spell>", "<id>2</id>", "<id>3</id><spell>4,x</spell>"});
  EXPECT_EQ(transform_helper::GetModelId(1), 7);
  EXPECT_THAT(transform_helper::GetSpellList(1), ElementsAre(4, 5));
  EXPECT_EQ(transform_helper::GetModelId(2), 0) << "the fallback is for a missing row only";
  EXPECT_THAT(transform_helper::GetSpellList(2), ElementsAre());
  // A bad item fails the whole list; the 4 before it isn't returned.
  EXPECT_THAT([] { transform_helper::GetSpellList(3); }, Raises("x"));
}

TEST_F(CreatureLookupsTest, WingsAreKnownWithoutReadingTheirRows) {
  const auto table = XMLManager::wings_value();
  const int32_t id = table.Keys().at(0);
  EXPECT_TRUE(wings_value_helper::IsWingsValueId(id));
  // This must come before the item is fetched, because fetching reads a row into the dictionary.
  // Until then the keys alone have answered.
  EXPECT_TRUE(table.GetDict().IsEmpty());
  EXPECT_EQ(wings_value_helper::GetWingsValueItem(id), table.Require(id));
}
}  // namespace
}  // namespace test

/*
 * Checks combat lookups that keep results between calls. Each test fills a table, asks, replaces
 * the table and asks again, so that the second answer tells what was kept. The order of the calls
 * therefore matters: an extra lookup early in a test could fix a value too soon.
 */
#include "config/lookups/combat_lookups.h"

#include "foundation/system/random_utils.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre, testing::Pair;
using HitFly = hit_fly_params_helper;

class CombatLookupsTest : public GameTest {
 protected:
  // The id of the row that a draw at this fraction of its range gives, or -1 for no row.
  static int32_t HitFlyRowAt(double fraction) {
    // Determines the next random draw, so the chosen row depends on the fraction alone.
    RandomUtils::Shared().Foretell({fraction});
    const auto row = HitFly::GetRandomHitFlyParams();
    return row ? row->__id : -1;
  }
  static void SetHitFlyParameter(std::string_view value) {
    SetRows("global_params", {fmt::format("<id>102</id><value>{}</value>", value)});
  }
};

TEST_F(CombatLookupsTest, ALevelHasFourCoefficients) {
  using Level = coefficient_level_helper;
  SetRows("coefficient_level", {"<id>7</id><levelpram1>1.5</levelpram1><levelpram2>2.5</levelpram2>"
                                "<levelpram3>3.5</levelpram3><levelpram4>4.5</levelpram4>"});
  EXPECT_THAT((std::vector{Level::GetLevelPram1(7), Level::GetLevelPram2(7), Level::GetLevelPram3(7),
                           Level::GetLevelPram4(7)}),
              ElementsAre(1.5f, 2.5f, 3.5f, 4.5f));
}

TEST_F(CombatLookupsTest, TheLastOfSeveralHitFlyRowsIsNeverDrawnAndTheirCountIsKept) {
  SetRows("hit_fly_params", {"<id>1</id>"});
  // With a single row, that row is drawn and the count isn't kept yet, or the rows added next
  // would go unnoticed.
  EXPECT_EQ(HitFlyRowAt(1), 1);

  AddRows("hit_fly_params", {"<id>2</id>", "<id>3</id>"});
  EXPECT_EQ(HitFlyRowAt(0), 1);
  EXPECT_EQ(HitFlyRowAt(1), 2);

  SetRows("hit_fly_params", {"<id>2</id>", "<id>3</id>", "<id>4</id>", "<id>5</id>"});
  // The draw gives an id from 1 to the count less one. The count is still 3, so ids 1 and 2 can
  // come up; row 1 is gone now, and 3 to 5 are out of reach.
  EXPECT_EQ(HitFlyRowAt(0), -1);
  EXPECT_EQ(HitFlyRowAt(1), 2);
}

TEST_F(CombatLookupsTest, TheHitFlyParameterIsReadOnceForAllItsItems) {
  SetHitFlyParameter("0.3,5001.9,5002");
  // The fraction of an id is cut off, and this one call reads the other two items as well.
  EXPECT_EQ(HitFly::GetHitFlyHpBuffID(), 5001);

  SetHitFlyParameter("0.5,1,2");
  EXPECT_EQ(HitFly::GetHitFlyHpPercent(), 0.3f);
  EXPECT_EQ(HitFly::GetHitFlyBuffID(), 5002);
  EXPECT_THAT(HitFly::GetHitFlyTargetMovPreBuff(), ElementsAre(Pair(5002, ElementsAre(1, 0, 1))));
}

TEST_F(CombatLookupsTest, ABadHitFlyParameterFailsUntilItIsMendedAndItsGoodItemsServe) {
  // One value is too short, the other has a bad item in the middle. The percentage comes before
  // the fault and is served all the same.
  for (const char* value : {"0.3,5001", "0.3,x,5002"}) {
    SetHitFlyParameter(value);
    EXPECT_THAT(HitFly::GetHitFlyTargetMovPreBuff, Raises("global parameter 102")) << value;
    EXPECT_EQ(HitFly::GetHitFlyHpPercent(), 0.3f);
  }
  SetHitFlyParameter("0.3,5001,5002");
  EXPECT_TRUE(HitFly::GetHitFlyTargetMovPreBuff().Contains(5002));
}

TEST_F(CombatLookupsTest, TheFirstCallKeepsTheStates0To31) {
  using States = spell_state_helper;
  SetRows("spell_state",
          {"<id>-1</id>", "<id>0</id><name>5</name>", "<id>31</id><name>6</name>", "<id>32</id>"});
  // Although it finds nothing, this first call keeps the rows for later, without -1 and 32.
  EXPECT_EQ(States::GetSpellStateData(32), nullptr);

  SetRows("spell_state", {"<id>0</id>", "<id>1</id>"});
  EXPECT_EQ(States::GetSpellStateData(0)->__name, 5);
  EXPECT_EQ(States::GetSpellStateData(31)->__name, 6);
  EXPECT_EQ(States::GetSpellStateData(1), nullptr);
  EXPECT_EQ(States::GetSpellStateData(-1), nullptr);
}
}  // namespace
}  // namespace test

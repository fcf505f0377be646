/*
 * Checks what the look-ups for maps, map cameras and static models make of cells that are absent
 * or hold unusual numbers. Each test replaces a table with a few rows and asks for them by id.
 */
#include "config/lookups/map_lookups.h"

#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre, testing::Optional;
using MapLookupsTest = GameTest;

TEST_F(MapLookupsTest, Only1SetsAFlagAndOnly0LimitsKills) {
  // Each flag is 1 in one row and 2 in another, so a look-up that took any number but 0 for true
  // would fail. Only row 4 lacks kill_100, which then counts as 0.
  SetRows("map",
          {"<id>1</id><kill_100>1</kill_100><use_pk_mode>1</use_pk_mode><use_red_name>2</use_red_name>",
           "<id>2</id><kill_100>2</kill_100><use_red_name>1</use_red_name><pvp_show_mode>2</pvp_show_mode>",
           "<id>3</id><kill_100>1</kill_100><pvp_show_mode>1</pvp_show_mode><use_pk_mode>2</use_pk_mode>",
           "<id>4</id>"});
  for (const int32_t id : {1, 2, 3, 4}) {
    SCOPED_TRACE(id);
    EXPECT_EQ(map_helper::GetUsePkMode(id), id == 1);
    EXPECT_EQ(map_helper::GetUseRedName(id), id == 2);
    EXPECT_EQ(map_helper::GetPvpShow(id), id == 3);
    EXPECT_EQ(map_helper::GetHasKillLevelLimit(id), id == 4);
  }
}

TEST_F(MapLookupsTest, ACameraWithoutItsCellHasAnEmptyList) {
  SetRows("map_camera", {"<id>1</id><camera_initial>30,-1.5,8</camera_initial>", "<id>2</id>"});
  EXPECT_THAT(map_camera_helper::GetCameraInitial(1), Optional(ElementsAre(30, -1.5f, 8)));
  // The row exists, so the answer is an empty list; a missing row gives std::nullopt.
  EXPECT_THAT(map_camera_helper::GetCameraInitial(2), Optional(ElementsAre()));
}

TEST_F(MapLookupsTest, AModelMayHaveNoPath) {
  SetRows("statics_model", {"<id>1</id><prefab>Models/chest</prefab>", "<id>2</id>"});
  EXPECT_EQ(statics_model_helper::GetModelPath(1), "Models/chest");
  // An absent path is a null text and raises nothing.
  EXPECT_FALSE(statics_model_helper::GetModelPath(2).HasValue());
}
}  // namespace
}  // namespace test

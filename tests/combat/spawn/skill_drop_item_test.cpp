/*
 * Checks where dropped items come to lie, how many there are and whether they drop at all. Draws
 * are foretold where a result hangs on chance, and small drawn maps decide where one can walk.
 */
#include "combat/spawn/skill_drop_item.h"

#include "foundation/system/random_utils.h"
#include "support/game_test.h"
#include "support/ground.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using testing::Each;

class DroppedItems : public test::GameTest {
 protected:
  // The row holds the chance 1, the least and greatest count, and distances of 100 to 200 cm,
  // which the first test finds again as 1 to 2 m.
  static SkillDropItem Make(float least, float most) {
    SkillDropItem item(7, {1, least, most, 100, 200, 0, 0, 0});
    item.SetOriginalPosition({10, 0, 20});
    return item;
  }
};

TEST_F(DroppedItems, LieAroundTheirPointEachInItsOwnDirection) {
  const std::vector<Vector2> places = Make(14, 14).GetRandomPositionList(false);
  ASSERT_EQ(places.size(), 14u);
  std::vector<float> angles;
  for (const Vector2 place : places) {
    const Vector2 way = place - Vector2{10, 20};
    EXPECT_GE(Length(way), 0.999f);
    EXPECT_LE(Length(way), 2.001f);
    angles.push_back(ToDegrees(std::atan2(way.y, way.x)));
  }
  for (size_t i = 0; i < 14; ++i) {
    for (size_t j = 0; j < i; ++j) {
      const float between = std::abs(std::remainder(angles[i] - angles[j], 360.0f));
      // Twelve directions lie 30 degrees apart, so items 0 and 12 share one. For other pairs the
      // maximum makes the check pass only from 30 degrees on.
      EXPECT_NEAR(between, i - j == 12 ? 0 : std::max(30.0f, between), 0.01f) << i << ' ' << j;
    }
  }
  EXPECT_TRUE(Make(0, 0).GetRandomPositionList(false).empty());
  // A draw close to 1 must give 3, so the greatest count is included.
  RandomUtils::Shared().Foretell({0, 0.99});
  EXPECT_EQ(Make(1, 3).GetRandomPositionList(false).size(), 3u);
}

TEST_F(DroppedItems, DropByChance) {
  EXPECT_TRUE(Make(1, 1).CanDrop());
  RandomUtils::Shared().Foretell({0.6, 0.4});
  const SkillDropItem half(7, {0.5f});
  EXPECT_FALSE(half.CanDrop());
  EXPECT_TRUE(half.CanDrop());
}

TEST_F(DroppedItems, LieWhereOneCanGo) {
  // The only free cell is the sixth of the sixth row, which from the origin 5 15 is the point 10
  // 20 itself.
  test::DrawGround(
      "origin 5 15\n###########\n###########\n###########\n###########\n###########\n"
      "#####.#####\n###########\n###########\n###########\n###########\n###########");
  EXPECT_THAT(Make(3, 3).GetRandomPositionList(false), Each(test::IsNear(Vector2{10, 20})));

  test::DrawGround("origin 5 15\n###");
  const std::vector<Vector2> places = Make(3, 3).GetRandomPositionList(false);
  for (const Vector2 place : places)
    EXPECT_LE(Length(place - Vector2{10, 20}), 2.001f) << "nobody can get near";
}
}  // namespace
}  // namespace combat

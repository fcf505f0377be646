#include "combat/move/ray_refection_info.h"

#include "support/game_test.h"
#include "support/near.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;

using Rebounds = test::GameTest;

// A wall at x = 2, and a body that was sent 6 m from the origin.
TEST_F(Rebounds, EndBetweenTheWallAndItsMirror) {
  const struct {
    std::string_view rate, distance;  // in hundredths
    Vector3 target, normal, landing, facing;
    bool turns;
  } cases[] = {
      // In the mirror the body would get to -2, 8 m from its target. At most half of that is lost.
      {"50", "10", {6, 0, 0}, {-1, 0, 0}, {1, 0, 0}, {1, 0, 0}, true},
      {"50", "100", {6, 0, 0}, {-1, 0, 0}, {1, 0, 0}, {1, 0, 0}, false},
      {"100", "399", {6, 0, 0}, {-1, 0, 0}, {-2, 0, 0}, {1, 0, 0}, true},
      {"0", "0", {6, 0, 0}, {-1, 0, 0}, {2, 0, 0}, {0, 0, 0}, false},
      // A wall at 45 degrees sends the body off to the side.
      {"100", "10", {6, 0, 0}, Unit(Vector3{-1, 0, 1}), {2, 0, 4}, {0, 0, -1}, true},
  };
  for (const auto& one : cases) {
    test::AddRows("global_params", {fmt::format("<id>89</id><value>{}</value>", one.rate),
                                    fmt::format("<id>90</id><value>{}</value>", one.distance)});
    RayRefectionInfo rebound;
    EXPECT_EQ(rebound.GetRayDirection(), Vector3::Zero);
    rebound.SetInfo({{}, {3, 0, 0}}, {{2, 0, 0}, one.normal, 2, -1, {}, {}}, one.target);
    EXPECT_EQ(rebound.GetRayDirection(), Vector3::Right);
    EXPECT_THAT(rebound.CalcReflectPosition(), test::IsNear(one.landing)) << one.rate;
    EXPECT_THAT(rebound.GetAvatarRotation(), test::IsNear(one.facing)) << one.rate;
    EXPECT_EQ(rebound.IsChangeAvatarModel(), one.turns) << one.rate;
  }
}
}  // namespace
}  // namespace combat

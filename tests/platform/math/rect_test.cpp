/*
 * Checks that a rectangle given by corner and size, here spanning -1 to 3 and 2 to 5, holds points
 * on its lower bounds but not on its upper ones.
 */
#include "platform/math/rect.h"

#include "support/near.h"

namespace platform {
namespace {
TEST(Rects, HoldTheirLeftAndLowerEdgesOnly) {
  const Rect rect{-1, 2, 4, 3};
  EXPECT_EQ(rect.Max(), (Vector2{3, 5}));
  const struct {
    Vector2 point;
    bool inside;
  } cases[] = {{{-1, 2}, true}, {{2.9f, 4.9f}, true}, {{3, 3}, false},
               {{0, 5}, false}, {{-1.1f, 3}, false},  {{0, 1.9f}, false}};
  for (const auto& [point, inside] : cases) {
    EXPECT_EQ(rect.Contains(point), inside) << testing::PrintToString(point);
  }
}
}  // namespace
}  // namespace platform

#include "platform/math/box.h"

#include "support/near.h"

namespace platform {
namespace {
TEST(Boxes, ReachTheirExtentsToEitherSide) {
  const Box box{{10, 20, 30}, {1, 2, 3}};
  EXPECT_EQ(box.Min(), (Vector3{9, 18, 27}));
  EXPECT_EQ(box.Max(), (Vector3{11, 22, 33}));
  EXPECT_EQ(box.Size(), (Vector3{2, 4, 6}));
  EXPECT_EQ(box, (Box{box.center, {1.000001f, 2, 3}}));
  EXPECT_NE(box, (Box{box.center, {1.001f, 2, 3}}));
}
}  // namespace
}  // namespace platform

#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

class Following : public CameraTest {};

TEST_F(Following, TheCameraGoesBehindItsTargetAtOnceAndTrailsIt) {
  manager.SetFollowingTarget(target);
  EXPECT_EQ(Pose(), "(0, 7, -10.4) looks (30, 0)");
  target.SetPosition({1, 0, 0});
  Step();
  EXPECT_EQ(Pose(), "(0.5, 7, -10.4) looks (30, 0)");
  Step(0.1, 20);
  EXPECT_EQ(Pose(), "(1, 7, -10.4) looks (30, 0)");
}
}  // namespace
}  // namespace view

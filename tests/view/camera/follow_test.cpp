/*
 * Checks where the camera stands while it follows a target: at once on the first call, then
 * trailing it, and eased through a change of angles and distance.
 */
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

class Following : public CameraTest {};

TEST_F(Following, TheCameraGoesBehindItsTargetAtOnceAndTrailsIt) {
  manager.SetFollowingTarget(target);
  EXPECT_EQ(Pose(), "(0, 7, -10.4) looks (30, 0)");
  target.SetPosition({1, 0, 0});
  // One frame covers half of the 1 m that is left.
  Step();
  EXPECT_EQ(Pose(), "(0.5, 7, -10.4) looks (30, 0)");
  Step(0.1, 20);
  EXPECT_EQ(Pose(), "(1, 7, -10.4) looks (30, 0)");
}

// By the end the camera looks up so steeply that it would stand in the ground: it comes nearer.
TEST_F(Following, AChangeIsEasedAndNeverDives) {
  manager.SetFollowingTarget(target);
  manager.ChangeToRotationTargetMotion(target, {.localEulerAngle = {-30, 90, 0},
                                                .rotationDuration = 2,
                                                .rotationAccelerateRate = 0.25f,
                                                .distance = 10,
                                                .distanceDuration = 0.5f});
  // With a rate of 0.25 the turn speeds up in the first quarter and slows in the last, so it has
  // done 1/6, 1/2, 5/6 and all of its way: yaw 15, 45, 75, 90. At a pitch of -20 the height stops
  // at 0, so the distance is 1 / sin 20 = 2.9 m and not 10.
  for (const char* const pose : {"(-2.4, 4.4, -9.1) looks (20, 15)", "(-7.1, 1, -7.1) looks (0, 45)",
                                 "(-2.7, 0, -0.7) looks (-20, 75)", "(-1.7, 0, 0) looks (-30, 90)"}) {
    Step(0.5);
    EXPECT_EQ(Pose(), pose);
  }
}
}  // namespace
}  // namespace view

/*
 * Checks the single camera motions on a camera that is already there, with poses that can be
 * worked out by hand. A test puts the camera 10 m behind the target, begins a motion through the
 * manager, steps the clock and compares the pose as text. The smoothed focus point carries over
 * from one motion to the next, so tests that need a fresh start reset it together with the pose.
 * Motions without durations are finished within the call, and those are read without a step.
 */
#include "engine/core/constants/physics_layer_define.h"
#include "platform/core/clock.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;
using Orbit = CameraManager::Orbit;

// The camera begins 10 m behind its target and looks ahead.
class Motions : public CameraTest {
 protected:
  Motions() {
    camera.data.target = target;
    GoBack();
  }

  void GoBack() {
    pose.SetPosition({0, 0, -10});
    pose.SetEulerAngles({});
    camera.data.focusPoint = Vector3::Zero;
  }

  // The box is 0.2 m thick and its centre lies 0.1 m behind z, so the side facing the target is
  // exactly at z: for -5 it reaches from -5.2 to -5.
  void AddCameraWall(float z) {
    const Ref<SceneObject> wall = SceneObject::Create("wall");
    wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_CAMERA_WALL);
    wall->Add<BoxCollider>()->SetSize({9, 9, 0.2f});
    wall->GetTransform().SetPosition({0, 0, z - 0.1f});
  }
};

constexpr struct {
  const char* name;
  void (*begin)(CameraManager& manager, Transform& target, bool ignoreTimeScale);
  const char* poses[4];  // after each half second
} Ways[] = {
    {"to a pose",
     [](CameraManager& manager, Transform&, bool ignoreTimeScale) {
       // The rate 0.25 is the share of the time spent speeding up, and again slowing down. Of 2 s
       // that is 0.5 s at each end, so the top speed is 90 / 1.5 = 60 degrees a second and the
       // first half second covers 15. The move has no such rate and runs evenly.
       manager.ChangeToRotationPositionMotion({0, 90, 0}, 2, 0.25f, {8, 0, -10}, 1, ignoreTimeScale);
     },
     {"(4, 0, -10) looks (0, 15)", "(8, 0, -10) looks (0, 45)", "(8, 0, -10) looks (0, 75)",
      "(8, 0, -10) looks (0, 90)"}},
    {"to a place from which it sees the target",
     [](CameraManager& manager, Transform& target, bool ignoreTimeScale) {
       // It moves in a straight line and, with no time for the turn, faces the target on the whole
       // way: at (5, 0, -5) that is a yaw of -45.
       manager.ChangeToTargetPositionMotion(target, 0, 0, {10, 0, 0}, 1, ignoreTimeScale);
     },
     {"(5, 0, -5) looks (0, -45)", "(10, 0, 0) looks (0, -90)", "(10, 0, 0) looks (0, -90)",
      "(10, 0, 0) looks (0, -90)"}},
    {"close up, the shorter way",
     [](CameraManager& manager, Transform& target, bool ignoreTimeScale) {
       // A yaw of 300 is reached as -60. After 0.5 s the yaw is -30 and the distance 10 - 6 / 3 =
       // 8, so x = 8 * sin 30 = 4 and z = -8 * cos 30 = -6.9.
       manager.ChangeToCloseUpMotion(target, {.localEulerAngle = {0, 300, 0},
                                              .rotationDuration = 1,
                                              .distance = 4,
                                              .distanceDuration = 1.5f,
                                              .ignoreTimeScale = ignoreTimeScale});
     },
     {"(4, 0, -6.9) looks (0, -30)", "(5.2, 0, -3) looks (0, -60)", "(3.5, 0, -2) looks (0, -60)",
      "(3.5, 0, -2) looks (0, -60)"}},
    {"around a locked target, the long way",
     [](CameraManager& manager, Transform& target, bool ignoreTimeScale) {
       // Here 270 degrees are really travelled, 90 in each half second, instead of the 90 the
       // other way. The distance falls from 10 to 7 and then 4, which gives x = -7 first and z = 4
       // next.
       manager.ChangeToRotationPKTargetMotion(target, {.localEulerAngle = {0, 270, 0},
                                                       .rotationDuration = 1.5f,
                                                       .distance = 4,
                                                       .distanceDuration = 1,
                                                       .ignoreTimeScale = ignoreTimeScale});
     },
     {"(-7, 0, 0) looks (0, 90)", "(0, 0, 4) looks (0, 180)", "(4, 0, 0) looks (0, -90)",
      "(4, 0, 0) looks (0, -90)"}},
};

TEST_F(Motions, GoTheirWayOnTheirClock) {
  for (const auto& [name, begin, poses] : Ways) {
    // Only the last pair holds the camera still: with a time scale of 0 a motion goes on just when
    // it ignores the scale.
    for (const auto& [timeScale, ignoreTimeScale] : {std::pair(1, false), {1, true}, {0, true}, {0, false}}) {
      SCOPED_TRACE(fmt::format("{}, time scale {}, ignored: {}", name, timeScale, ignoreTimeScale));
      Clock::SetTimeScale(static_cast<float>(timeScale));
      GoBack();
      begin(manager, target, ignoreTimeScale);
      for (const char* const moved : poses) {
        Step(0.5);
        EXPECT_EQ(Pose(), timeScale == 1 || ignoreTimeScale ? moved : "(0, 0, -10) looks (0, 0)");
      }
    }
  }
}

TEST_F(Motions, AFrameCastsAtMostOneRayAndAllocatesNothing) {
  const auto check = [&](const char* name) {
    // The first frame of a motion is left out of the measurement. The target then moves a little,
    // so that the measured frame has something to follow.
    Step();
    target.Move({0, 0, 0.1f});
    const int64_t casts = Physics::CountCasts();
    EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u) << name;
    EXPECT_LE(Physics::CountCasts() - casts, 1) << name;
  };
  Step();  // after its first frame the camera has more components
  for (const auto& way : Ways) {
    way.begin(manager, target, true);
    check(way.name);
  }
  manager.SetFollowingTarget(target);
  check("following");
}

TEST_F(Motions, TheNextBeginsWhereTheLastOneIs) {
  manager.ChangeToRotationPKTargetMotion(
      target, {.localEulerAngle = {0, 90, 0}, .rotationDuration = 1, .distance = 10, .distanceDuration = 1});
  // Half of each way is done: yaw 45 at 10 m gives 7.1 on both axes. The close-up then goes from
  // 10 m to 7 m, which gives 4.9, and the last motion halves that to 2.5.
  Step(0.5);
  EXPECT_EQ(Pose(), "(-7.1, 0, -7.1) looks (0, 45)");
  manager.ChangeToCloseUpMotion(
      target, {.localEulerAngle = {0, 45, 0}, .rotationDuration = 1, .distance = 4, .distanceDuration = 1});
  Step(0.5);
  EXPECT_EQ(Pose(), "(-4.9, 0, -4.9) looks (0, 45)");
  manager.ChangeToRotationPositionMotion({0, 45, 0}, 1, 0, {}, 1);
  Step(0.5);
  EXPECT_EQ(Pose(), "(-2.5, 0, -2.5) looks (0, 45)");
  manager.StopCurrentCameraMotion();
  Step(0.5);
  EXPECT_EQ(Pose(), "(-2.5, 0, -2.5) looks (0, 45)");
}

// Each step brings the focus point a quarter of the way to the target.
TEST_F(Motions, WhatIsDueAtOnceIsDoneInTheCall) {
  Step(0.05);
  const Orbit near{.localEulerAngle = {}, .distance = 4};
  // Target and focus point are set anew for each motion, since the one before has already moved
  // the focus. A quarter of the way from x = 0 to 1 is 0.25, shown as 0.3 for the first motion.
  const auto begin = [&](const auto& change) {
    target.SetPosition({1, 1, 0});
    camera.data.focusPoint = {0, 1, 0};
    change();
    return Pose();
  };
  EXPECT_EQ(begin([&] { manager.ChangeToRotationPKTargetMotion(target, near); }),
            "(0.3, 1, -4) looks (0, 0)");
  EXPECT_EQ(begin([&] { manager.ChangeToCloseUpMotion(target, near); }), "(0.6, 1, -4) looks (0, 0)");
  EXPECT_EQ(begin([&] {
              manager.ChangeToTargetPositionMotion(target, 0, 0, {1, 1, -8}, 0);
            }),
            "(1, 1, -8) looks (0, 0)");
  EXPECT_EQ(begin([&] {
              manager.ChangeToRotationPositionMotion({5, 6, 0}, 0, 0, {7, 8, 9}, 0);
            }),
            "(7, 8, 9) looks (5, 6)");
}

// The pitch is held between -30 and 70, and the camera goes at most 1 m below its target. To keep
// that depth it comes closer along its line of sight: at -20 degrees the 10 m shrink to 1 / sin 20
// = 2.9, so z = -2.7.
TEST_F(Motions, ALockedCameraKeepsItsLimits) {
  constexpr struct {
    float pitch;
    const char* pose;
  } Cases[] = {{80, "(0, 9.4, -3.4) looks (70, 0)"},   // not above its target
               {-20, "(0, -1, -2.7) looks (-20, 0)"},  // nor deep below it
               {350, "(0, -1, -5.7) looks (-10, 0)"},
               {-40, "(0, -1, -1.7) looks (-30, 0)"}};
  for (const auto& [pitch, expected] : Cases) {
    manager.ChangeToRotationPKTargetMotion(target, {.localEulerAngle = {pitch, 0, 0}, .distance = 10});
    EXPECT_EQ(Pose(), expected) << pitch;
  }
}

// Pitch 120 with yaw 180 looks in the same direction as pitch 60 with yaw 0, so both have to end
// in the same pose.
TEST_F(Motions, ACloseUpOverTheTopStaysUpright) {
  for (const float yaw : {0.0f, 180.0f}) {
    manager.ChangeToCloseUpMotion(target,
                                  {.localEulerAngle = {yaw == 0 ? 60.0f : 120.0f, yaw, 0}, .distance = 10});
    EXPECT_EQ(Pose(), "(0, 8.7, -5) looks (60, 0)");
  }
}

TEST_F(Motions, StayBeforeACameraWall) {
  const Orbit orbit{.localEulerAngle = {}, .distance = 10};
  // The first wall stays when the second is added, so the nearer one decides. A close-up keeps at
  // least 1 m from its target even if the wall is nearer, while the locked motion goes right up to
  // it.
  for (const auto& [z, locked, closeUp] :
       {std::tuple(-5.0f, "(0, 0, -5) looks (0, 0)", "(0, 0, -5) looks (0, 0)"),
        {-0.5f, "(0, 0, -0.5) looks (0, 0)", "(0, 0, -1) looks (0, 0)"}}) {
    AddCameraWall(z);
    manager.ChangeToRotationPKTargetMotion(target, orbit);
    EXPECT_EQ(Pose(), locked);
    manager.ChangeToCloseUpMotion(target, orbit);
    EXPECT_EQ(Pose(), closeUp);
  }
}

// Two seconds for a turn let it go half of a slight one in each frame.
TEST_F(Motions, ASlightTurnTowardsTheTargetIsSoftened) {
  pose.SetPosition({-10, 0, -10});
  manager.ChangeToTargetPositionMotion(target, 2, 0, pose.GetPosition(), 0);
  target.SetPosition({0, -0.004f, 0});
  Step();
  // The target is about 14.1 m away, so a drop of 4 mm is a turn of 0.016 degrees, of which one
  // frame takes half. The drop of 20 m below is followed fully in one frame.
  const float slight = ToDegrees(0.004f / std::hypot(10.0f, 10.0f));
  EXPECT_NEAR(pose.GetEulerAngles().x, slight / 2, 1e-3);
  target.SetPosition({0, -20, 0});
  Step();
  EXPECT_EQ(Pose(), "(-10, 0, -10) looks (54.7, 45)");
}
}  // namespace
}  // namespace view

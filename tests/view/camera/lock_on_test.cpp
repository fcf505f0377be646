/*
 * Checks how the camera turns, tilts and keeps its distance while an enemy is locked. Lock puts
 * the camera back on the same orbit before it locks, so the angles read after one Step are the
 * turn of that frame alone. The motion still remembers things from frame to frame, such as where
 * the enemy was and which way it last turned, and several tests need a first Step to give it that
 * memory. The last group looks at the second view, which swings in behind the player.
 */
#include "engine/core/constants/physics_layer_define.h"
#include "platform/core/clock.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/camera_test.h"
#include "view/camera/motion_parts.h"

namespace view {
namespace {
using namespace platform;

// The player stands at the origin, 12 m before the camera, which looks along z and 30 degrees down.
class LockOn : public CameraTest {
 protected:
  LockOn() {
    CameraTargetProxy::instance().SetTargetTransform(target);
    manager.SetFollowingTarget(target);
    manager.lockCameraType = LockCameraType::BothInView;
  }

  // The orbit is around the origin itself, without the height that following adds, so the camera
  // starts at y = 6 and not 7.
  void Lock(Vector3 position, float pitch = 30) {
    PlaceOnOrbit(pose, Vector3::Zero, {pitch, 0, 0}, 12);
    enemy.SetPosition(position);
    manager.SetLockingTarget(enemy);
  }
  Vector3 AnglesNow() const {
    const auto [pitch, yaw, roll] = pose.GetEulerAngles();
    return {SignedDegrees(pitch), SignedDegrees(yaw), SignedDegrees(roll)};
  }
  float Distance() const { return Length(pose.GetPosition() - target.GetPosition()); }

  Transform& enemy = Place("enemy", Vector3::Zero);
};

TEST_F(LockOn, TheViewTurnsByWhereTheTargetIsOnTheScreen) {
  constexpr struct {
    const char* where;
    Vector3 position;
    float yaw;
  } Cases[] = {
      {"in the right band", {7, 0, 0}, 0.8f},
      {"in the left band", {-7, 0, 0}, -0.8f},
      {"off the screen", {20, 0, 0}, 18},
      {"between camera and player", {1, 0, -3}, 24.23f},
      {"behind the player, and new there", {1, 0, 5}, 0},
  };
  // All cases start with a yaw of 0. A target in a side band turns the view by less than a degree
  // in the frame, one off the screen by 18. Behind the player a new target turns nothing, as it
  // has not moved yet.
  for (const auto& [where, position, yaw] : Cases) {
    Lock(position);
    Step();
    EXPECT_THAT(AnglesNow(), test::IsNear({30, yaw, 0}, 0.01f)) << where;
  }
}

TEST_F(LockOn, TheViewGoesWithATargetThatWalksBehindThePlayer) {
  constexpr struct {
    const char* where;
    Vector3 from;
    Vector3 to;
    float yaw;
  } Cases[] = {
      {"far to the side", {5, 0, 4}, {6, 0, 4}, 7.46f},
      {"to the side", {3, 0, 5}, {4, 0, 5}, 8.62f},
      {"in the middle, so the view turns away", {0, 0, 5}, {1, 0, 5}, -3.93f},
      {"close to him", {0, 0, 1.5f}, {0.5f, 0, 1.5f}, 0},
  };
  for (const auto& [where, from, to, yaw] : Cases) {
    Lock(from);
    // This frame turns nothing and only notes where the target is; the turn comes from its walk
    // after that.
    Step();
    enemy.SetPosition(to);
    // From (5, 4) to (6, 4) the target's angle grows from 51.34 to 56.31 degrees, and the view
    // turns 7.46 for these 4.97. In the middle the angle grows by 11.31, but the view turns 3.93
    // the other way.
    Step();
    EXPECT_THAT(AnglesNow(), test::IsNear({30, yaw, 0}, 0.01f)) << where;
  }
}

TEST_F(LockOn, ItIsSlowToTurnTheOtherWay) {
  std::string turns;
  const auto turn = [&](float x, int frames) {
    turns += ' ';
    for (int frame = 0; frame < frames; ++frame) {
      // Locking again sets the pose back, so each letter is the turn of its own frame. The memory
      // of the last way has to outlast this, or the first letters after a change could not be the
      // old ones.
      Lock({x, 0, 0});
      Step();
      turns += AnglesNow().y > 0 ? 'R' : 'L';
    }
  };
  turn(20, 2);
  turn(-20, 5);
  turn(20, 5);
  // After each change of side the view goes on in the old way for three frames before it turns.
  EXPECT_EQ(turns, " RR RRRLL LLLRR");
}

TEST_F(LockOn, ATargetAboveFlattensTheViewAndOneBelowSteepensIt) {
  constexpr std::pair<Vector3, float> Cases[] = {
      {{0, 3, 4}, 27}, {{0, -3, 4}, 33}, {{0, 1, 4}, 29.78f}, {{0, 0, 4}, 30}};
  for (const auto& [position, pitch] : Cases) {
    Lock({0, 0, 4});
    Step();
    // The first frame saw the target level with the player, so only the rise or fall from there
    // tilts the view: 3 m by 3 degrees, 1 m by 0.22.
    enemy.SetPosition(position);
    Step();
    EXPECT_NEAR(AnglesNow().x, pitch, 0.01f);
  }
}

TEST_F(LockOn, ThePitchHasLimitsAndACameraThatLooksUpComesToTheNearerOne) {
  // The limits are 5 and 40 degrees, and a pitch outside them is there within one frame.
  constexpr std::pair<float, float> Cases[] = {{-10, 5}, {20, 20}, {60, 40}};
  for (const auto& [from, to] : Cases) {
    Lock({0, 0, 5}, from);
    Step();
    EXPECT_NEAR(AnglesNow().x, to, 0.01f);
  }
}

TEST_F(LockOn, AStretchGrowsEvenlyAndEndsAtOnce) {
  for (const float offset : {3.0f, -3.0f}) {
    Lock({0, 0, 5});
    manager.StretchCamera(offset, 6, 2);
    // 0.2 s at a speed of 6 are 1.2 m, which is 0.4 of the offset of 3. The sign of the offset
    // gives the direction.
    Step(0.1, 2);
    EXPECT_NEAR(Distance(), 12 + offset * 0.4f, 0.01f);
    Step(0.1, 17);
    // After 1.9 of the 2 seconds the stretch still holds; the tolerance leaves room for one frame
    // of 0.6 m. Two frames later it is gone without easing back.
    EXPECT_NEAR(Distance(), 12 + offset, 0.61f);
    Step(0.1, 2);
    EXPECT_NEAR(Distance(), 12, 0.01f);
  }
}

TEST_F(LockOn, WhileTheGameStandsStillTheViewDoesToo) {
  Clock::SetTimeScale(0);
  Lock({20, 0, 0});
  Step(0.1, 3);
  EXPECT_EQ(Pose(), "(0, 6, -10.4) looks (30, 0)");
  // The stretch doesn't go by game time: it grows by 0.6 m in a frame although the time scale is
  // 0.
  manager.StretchCamera(3, 6, 1);
  Step();
  EXPECT_NEAR(Distance(), 12.6f, 0.01f);
}

TEST_F(LockOn, TheCameraStaysBeforeAWall) {
  // The wall is 1 m thick, so its face toward the player is at z = -5. On the line to the camera,
  // 30 degrees up, that is 5 * tan 30 = 2.9 high.
  const Ref<SceneObject> wall = Place("wall", {0, 0, -5.5f}).GetOwner();
  wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_CAMERA_WALL);
  wall->Add<BoxCollider>()->SetSize({20, 20, 1});
  Lock({0, 0, 5});
  const int64_t casts = Physics::CountCasts();
  Step();
  EXPECT_EQ(Pose(), "(0, 2.9, -5) looks (30, 0)");
  // The search for walls may cost one cast per frame, and a later frame must not allocate memory.
  EXPECT_EQ(Physics::CountCasts(), casts + 1);
  Step();
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u);
}

TEST_F(LockOn, ATargetThatIsGoneLeavesTheAnglesAsTheyAre) {
  Lock({20, 0, 0});
  Step();
  const float yaw = AnglesNow().y;
  DestroyNow(Ref<SceneObject>(enemy.GetOwner()));
  // The player moves on, so the distance of 12 shows that the camera still follows him without an
  // enemy.
  target.SetPosition({0, 0, 3});
  Step();
  EXPECT_NEAR(AnglesNow().y, yaw, 0.01f);
  EXPECT_NEAR(Distance(), 12, 0.01f);
}

TEST_F(LockOn, EachStyleHasItsMotion) {
  constexpr std::pair<int32_t, CameraMotionType> Styles[] = {
      {LockCameraType::AroundPlayer, CameraMotionType::ROTATION_PK_TARGET},
      {LockCameraType::AroundTarget, CameraMotionType::ROTATION_PK_TARGET},
      {LockCameraType::BothInView, CameraMotionType::TWO_TARGET},
      {LockCameraType::PastPlayer, CameraMotionType::TWO_TARGET_PLUS},
      {LockCameraType::FromAbove, CameraMotionType::FIXED_ANGLE},
      {7, CameraMotionType::TWO_TARGET}};
  const CameraTargetProxy& proxy = CameraTargetProxy::instance();
  // The unknown style 7 falls back to the view that keeps both in sight. Unlocking has to clear
  // the proxy's enemy too, or it would go on trailing it.
  for (const auto& [style, motion] : Styles) {
    manager.lockCameraType = style;
    manager.SetLockingTarget(enemy);
    EXPECT_EQ(manager.curCameraMotionType(), motion) << style;
    EXPECT_EQ(proxy.GetLockTargetTranform().Get(), &enemy);
    manager.SetLockingTarget(nullptr);
    EXPECT_EQ(manager.curCameraMotionType(), CameraMotionType::ROTATION_TARGET);
    EXPECT_FALSE(proxy.GetLockTargetTranform());
  }
}

// The second view: from behind the player, past him.
class LookPast : public LockOn {
 protected:
  // From its usual place, with what the proxy knows by now.
  void LookAt(Vector3 position) {
    enemy.SetPosition(position);
    CameraTargetProxy::instance().SetLockTargetTranform(enemy);
    // Gives the proxy's points time to arrive, so that the motion starts from the enemy's real
    // place. The camera is put back after this, as these frames move it.
    Step(0.05, 30);
    PlaceOnOrbit(pose, Vector3::Zero, {30, 0, 0}, 12);
    manager.ChangeToTwoTargetPlusMotion(target, enemy, {});
  }
};

TEST_F(LookPast, TheCameraSwingsBehindThePlayer) {
  constexpr struct {
    const char* where;
    Vector3 position;
    const char* first;
    const char* last;
  } Cases[] = {
      {"before him", {0, 1, 10}, "(-0.4, 2, -9.5) looks (2.9, 1.2)", "(-1.2, 2, -5.9) looks (3.6, 4.5)"},
      {"high above", {0, 9, 10}, "(-0.4, 2, -9.5) looks (1.5, 1.2)", "(-1.2, 2, -5.9) looks (1.8, 4.5)"},
      {"near, so it takes its time",
       {0, 1, 2.5f},
       "(-0.1, 2, -10.1) looks (4.5, 0.6)",
       "(-1.2, 2, -5.9) looks (6.7, 8.5)"},
      {"on the same spot", {0, 0, 0}, "(0, 2, -10.2) looks (11.1, 0)", "(0, 2, -0.2) looks (84.9, 0)"},
  };
  for (const auto& [where, position, first, last] : Cases) {
    LookAt(position);
    // No Step has run since the change, so the change itself already moves the camera, and at once
    // to a height of 2.
    EXPECT_EQ(Pose(), first) << where;
    // In these 10 seconds the camera comes to about 6 m behind the player. The enemy's height
    // changes only the tilt, 3.6 against 1.8, and not the place. On the same spot there is no
    // direction to stand behind, and the camera ends almost above him.
    Step(0.05, 200);
    EXPECT_EQ(Pose(), last) << where;
  }
}
}  // namespace
}  // namespace view

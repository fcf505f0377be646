#include "engine/core/cache/local_cache.h"
#include "engine/core/constants/platform_helper.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/physics/physics.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/allocations.h"
#include "support/tables.h"
#include "view/camera/camera_test.h"
#include "view/input/steered_player.h"
#include "view/input/stick_states.h"

namespace view {
namespace {
using namespace platform;
using Texts = std::vector<std::string>;

constexpr Vector2 Middle{640, 360};

// The camera is locked on a target, 12 m away and with a pitch of 30 degrees. The nearest that one can zoom
// is 4 m, with a pitch of 10.
class Gestures : public CameraTest {
 protected:
  Gestures() {
    LocalCacheHelper::Init("7");
    LockOn();
  }

  void LockOn(float distance = 12, float pitch = 30, bool keepScale = true) {
    manager.ChangeToRotationPKTargetMotion(
        target, {.localEulerAngle = {pitch, 0, 0}, .distance = distance, .keepTouchesScale = keepScale});
  }
  // With another camera, which has everything to read anew.
  void LockOnAnew() {
    manager.mainCamera->SetEnabled(false);
    manager.mainCamera = pose.GetOwner().Add<VornMainCamera>();
    LockOn();
  }

  // A window of the interface, 100 pixels wide and high.
  static void PutWindow(Vector2 middle) {
    const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
    canvas->GetOwner().Add<CanvasRaycaster>();
    const Ref<SceneObject> window = SceneObject::Create("window", canvas->GetOwner());
    window->Add<Image>()->GetTransform().SetPosition({middle.x, middle.y, 0});
  }

  float GetDistance() const { return Distance(pose.GetPosition(), target.GetPosition()); }
  static std::optional<Texts> Remembered() { return LocalCache::Read<Texts>("TouchCameraScale"); }

  Touches& touches = Touches::Instance();
  Mouse& mouse = Mouse::Instance();
};

class FingerGestures : public Gestures {
 protected:
  struct Finger {
    int32_t id;
    Vector2 from, to;
  };

  // The fingers come down, and four frames later they have reached the ends of their ways.
  void Play(const std::vector<Finger>& fingers) {
    for (const Finger& finger : fingers) touches.Press(finger.id, finger.from);
    Step();
    for (const float part : {0.25f, 0.5f, 0.75f, 1.0f}) {
      for (const Finger& finger : fingers) touches.Move(finger.id, Lerp(finger.from, finger.to, part));
      Step();
    }
  }
  void LiftAll() {
    for (const Touch& touch : touches.All()) touches.Release(touch.fingerId);
    Step(FrameSeconds, 2);
  }

  const Finger still{1, {400, 300}, {400, 300}}, mover{2, {500, 300}, {900, 300}};
};

TEST_F(FingerGestures, TwoFreeFingersZoomAndASingleOneTurns) {
  constexpr int32_t Stick = 9;
  test::AddRows("global_params", {"<id_i>203</id_i><key_s>region</key_s><value_s>1,1,0,0.25</value_s>"});
  LockOnAnew();
  ControlStickState::Instance().fingerId = Stick;
  const Finger stick{Stick, {500, 100}, {600, 150}}, outside{3, {300, 300}, {100, 300}},
      third{4, {700, 300}, {700, 500}};
  const std::string begin = Pose(), near = "(0, 4.5, -7.8) looks (30, 0)",
                    turned = "(-6.7, 6, -8) looks (30, 40)";
  const struct {
    std::vector<Finger> fingers;
    std::string pose;
  } Cases[] = {{{still, mover}, near},        {{stick, still, mover}, near},
               {{still, mover, third}, near}, {{mover}, turned},
               {{stick, mover}, turned},      {{stick}, begin},
               {{outside, still}, begin},     {{outside}, begin}};
  for (const auto& [fingers, expected] : Cases) {
    Play(fingers);
    EXPECT_EQ(Pose(), expected) << fingers.size() << " fingers, the first is " << fingers.front().id;
    LiftAll();
    LockOn(12, 30, false);
  }
}

TEST_F(FingerGestures, AFingerThatScrollsAListLeavesTheViewAlone) {
  PutWindow({300, 300});
  manager.ChangeToRotationPKTargetMotion(
      target, {.localEulerAngle = {30, 0, 0}, .rotationDuration = 1, .distance = 12, .distanceDuration = 1});
  touches.Press(1, {300, 300});  // while the camera is on its way and looks at no finger
  Step(1, 2);
  for (const float x : {400.0f, 700.0f}) {
    touches.Move(1, {x, 300});
    Step();
    EXPECT_EQ(Pose(), "(0, 6, -10.4) looks (30, 0)");
  }
  Play({mover});
  EXPECT_EQ(Pose(), "(-6.7, 6, -8) looks (30, 40)") << "beside it, another one turns and doesn't zoom";
  LiftAll();
  Play({{1, {500, 300}, {900, 300}}});
  EXPECT_THAT(Pose(), testing::HasSubstr("looks (30, 80)")) << "the same finger, come down in the world";
}

TEST_F(FingerGestures, AThirdFingerTakesOverWithoutAJump) {
  Play({still, mover, {3, {0, 300}, {0, 300}}});
  touches.Release(still.id);
  Step(FrameSeconds, 2);
  for (const auto& [x, distance] : {std::pair(100.0f, 9.0f), {200.0f, 10.0f}}) {
    touches.Move(3, {x, 300});
    Step();
    EXPECT_NEAR(GetDistance(), distance, 1e-4);
  }
}

// The pitch goes along with the zoom.
TEST_F(FingerGestures, TheZoomIsRememberedWhenItEnds) {
  Play({still, mover});
  EXPECT_EQ(Remembered(), std::nullopt);
  LiftAll();
  EXPECT_EQ(Remembered(), Texts{"0.625"});
  LockOn();
  EXPECT_EQ(Pose(), "(0, 3.4, -8.3) looks (22.5, 0)");
  LockOnAnew();
  EXPECT_EQ(Pose(), "(0, 3.4, -8.3) looks (22.5, 0)");
  LockOn(12, 30, false);
  EXPECT_EQ(Pose(), "(0, 6, -10.4) looks (30, 0)");
  EXPECT_EQ(Remembered(), Texts{"1"});
}

// As after a look through the player's eyes.
TEST_F(FingerGestures, ACameraThatComesBackHasTheSameZoom) {
  Play({still, mover});
  LiftAll();
  const std::string zoomed = Pose();
  for (int time = 0; time < 2; ++time) {
    camera.EaseBack();
    Step(0.5, 3);
    EXPECT_EQ(Pose(), zoomed);
  }
}

TEST_F(FingerGestures, AZoomThatIsNoneFallsBack) {
  for (const Texts& damaged : {Texts{"near"}, {"NaN"}, {"-0.5"}, {"2"}, {}}) {
    LocalCache::Write("TouchCameraScale", damaged, CacheLevel::Permanent);
    LockOnAnew();
    EXPECT_EQ(Pose(), "(0, 6, -10.4) looks (30, 0)");
    EXPECT_THAT(TakeLog(), test::Lines("the zoom that the player chose last"));
  }
}

TEST_F(FingerGestures, WithoutRoomThereIsNoZoom) {
  LockOn(4);
  Play({still, mover});
  LiftAll();
  EXPECT_EQ(Pose(), "(0, 2, -3.5) looks (30, 0)");
  EXPECT_EQ(Remembered(), Texts{"1"});
}

TEST_F(FingerGestures, ADragBeginsWithTheAnglesOfTheCamera) {
  for (const auto& [pitch, angles] :
       {std::pair(30.0f, "looks (30, 40)"), {45.0f, "looks (45, 40)"}, {350.0f, "looks (-10, 40)"}}) {
    LockOn(12, pitch);
    Play({mover});
    EXPECT_THAT(Pose(), testing::HasSubstr(angles));
    LiftAll();
  }
}

TEST_F(FingerGestures, ADragIntoALimitTurnsBackAtOnce) {
  Play({mover});
  for (const auto& [y, angles] : {std::pair(350.0f, "looks (20, 40)"),
                                  {100.0f, "looks (30, 40)"},
                                  {110.0f, "looks (28, 40)"},
                                  {600.0f, "looks (-30, 40)"}}) {
    touches.Move(2, {900, y});
    Step();
    EXPECT_THAT(Pose(), testing::HasSubstr(angles));
  }
}

TEST_F(FingerGestures, AFrameCastsOneRayAndAllocatesNothing) {
  Play({mover});
  const int64_t casts = Physics::CountCasts();
  touches.Move(2, {800, 320});
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0u);
  EXPECT_EQ(Physics::CountCasts() - casts, 1);
}

TEST_F(FingerGestures, AtATargetPositionADragChangesTheRecordAlone) {
  Play({still, mover});
  LiftAll();
  manager.ChangeToTargetPositionMotion(target, 0, 0, {0, 0, -10}, 0);
  Play({mover});
  EXPECT_EQ(Pose(), "(0, 0, -10) looks (0, 0)");
  EXPECT_EQ(camera.data.targetRotation.y, 40);
  EXPECT_EQ(Remembered(), Texts{"0.625"});
}

class MouseGestures : public Gestures {
 protected:
  MouseGestures() {
    PlatformHelper::SetPlatformMode(PlatformMode::PC);
    LockOnAnew();
    mouse.MoveTo(Middle);
  }

  // Degrees by which a drag of 100 pixels turns the camera.
  float Drag(size_t button, Vector2 from = Middle) {
    const float yaw = pose.GetEulerAngles().y;
    mouse.MoveTo(from);
    mouse.Press(button);
    Step();
    for (const float x : {2.0f, 52.0f, 102.0f}) {
      mouse.MoveTo(from + Vector2{x, 0});
      Step();
    }
    mouse.Release(button);
    Step();
    return std::round(pose.GetEulerAngles().y - yaw);
  }
};

TEST_F(MouseGestures, TheViewGlidesOnAfterTheWheel) {
  constexpr struct {
    float notches;
    float distance;
    const char* why;
  } Frames[] = {{2, 11, "0.3 s long it goes at 1 m a frame"},
                {1, 10, "a weaker turn changes nothing"},
                {0, 9, ""},
                {0, 9, "the time is over"},
                {-1, 9.5f, "back"},
                {2, 8.5f, "and the other way again"}};
  for (const auto& [notches, distance, why] : Frames) {
    mouse.Turn(notches);
    Step(0.125);
    EXPECT_NEAR(GetDistance(), distance, 1e-4) << why;
  }
  EXPECT_EQ(Remembered(), Texts{"0.625"}) << "it still glides";
}

TEST_F(MouseGestures, TheWheelCountsOverTheWorldAlone) {
  PutWindow({300, 300});
  for (const Vector2 place : {Vector2{-1, 300}, {300, 300}}) {
    mouse.MoveTo(place);
    mouse.Turn(1);
    Step();
    EXPECT_NEAR(GetDistance(), 12, 1e-4) << place.x;
  }
}

TEST_F(MouseGestures, TheButtonOfHisSchemeTurnsTheView) {
  struct : Entity, SteeredPlayer {
  } player;
  SteeredPlayer::ThePlayer() = player;
  EXPECT_EQ(Drag(0), 0);
  EXPECT_EQ(Drag(1), 20);
  player.control_setting_chosen = 2;
  EXPECT_EQ(Drag(0), 20);
  EXPECT_EQ(Drag(1), 0);

  PutWindow({300, 300});
  EXPECT_EQ(Drag(0, {200, 300}), 20);
  EXPECT_EQ(Drag(0, {260, 300}), 0);
  SkillStickState::Instance().strength = 0.5f;
  EXPECT_EQ(Drag(0), 0);
}
}  // namespace
}  // namespace view

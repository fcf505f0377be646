/*
 * Checks the camera manager from outside: a test asks for a camera, lets frames pass with Step and
 * compares the pose as text. The first group follows a target at the origin, so a pose can be
 * worked out from distance, pitch, yaw and the height added to the target. Some changes show at
 * once and others only after frames, so it matters whether a Step comes before a pose is read. The
 * second group looks at flashes, bloom and blur, where a recorder stands in for the post effects
 * and lists the calls in order.
 */
#include "view/camera/camera_manager.h"

#include "foundation/system/system_config.h"
#include "graphics/post_effect_recorder.h"
#include "support/tables.h"
#include "view/camera/camera_actions.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/camera_test.h"
#include "view/input/steered_player.h"

namespace view {
namespace {
using namespace platform;
using test::Lines;
using testing::Contains, testing::ElementsAre, testing::IsEmpty;
using Type = CameraMotionType;

class Managing : public CameraTest {
 protected:
  Managing() { manager.SetFollowingTarget(target); }
};

TEST_F(Managing, BeginsByTheMapOrTheCfg) {
  // Row 3 has four of the five numbers and counts as empty, with a log line. Row 4 holds no
  // number, and reading it raises an error.
  test::AddRows("map_camera", {"<id>3</id><camera_initial>1,2,3,4</camera_initial>",
                               "<id>4</id><camera_initial>near</camera_initial>"});
  const struct {
    std::string para;
    int32_t map;
    std::string start;  // distance, pitch, yaw, view angle and height
    std::vector<std::string> problems;
  } cases[] = {
      {"", 2, "16 45 90 50 1.5", {}},
      {"20,50,10,60.9,2", 1, "20 50 10 60 2", {}},
      {"20,50,10,60", 2, "16 45 90 50 1.5", {}},
      {"far", 2, "16 45 90 50 1.5", {"CameraPara"}},
      {"", 0, "12 30 0 45 1", {}},
      {"", 3, "12 30 0 45 1", {"empty cameraInitial: 3"}},
      {"", 9, "12 30 0 45 1", {"9", "empty cameraInitial: 9"}},
  };
  // The cfg wins over the map only with all five numbers, and its view angle loses the fraction:
  // 60.9 gives 60. Four numbers are passed over without a message, while text that is no number is
  // logged.
  for (const auto& [para, map, start, problems] : cases) {
    SCOPED_TRACE(fmt::format("\"{}\" on map {}", para, map));
    // Puts the camera on the numbers of map 1, 12 30 0 45 1, so that those of the case before
    // can't pass for this one's.
    manager.SetMapCameraArgs(1);
    SystemConfig::Instance().CfgNodeData.Set("CameraPara", para);
    // Each case needs a new manager for its cfg. The shared one doesn't read it again: it runs
    // above with "far" still set from the case before, and the log is expected to stay empty.
    CameraManager other;
    other.mainCamera = camera;
    other.SetMapCameraArgs(map);
    EXPECT_EQ(fmt::format("{} {} {} {} {}", camera.GetDistance(), camera.GetRotationX(),
                          camera.GetRotationY(), camera.cameraCom().fieldOfView, camera.data.height),
              start);
    std::vector<testing::Matcher<std::string>> expected;
    for (const std::string& words : problems) expected.push_back(testing::HasSubstr(words));
    EXPECT_THAT(TakeLog(), testing::ElementsAreArray(expected));
  }
  EXPECT_THAT([&] { manager.SetMapCameraArgs(4); }, test::Raises("near"));
}

// The camera was turned to the other side, and comes back from elsewhere.
TEST_F(Managing, GoesBackToTheEverydayCamera) {
  // 12 m at a pitch of 30 degrees: 12 * sin 30 + 1 of height is 7 up, and 12 * cos 30 is 10.4
  // back.
  constexpr const char* AtStart = "(0, 7, -10.4) looks (30, 0)";
  const struct {
    const char* name;
    std::function<void()> reset;
    const char* poses[2];  // at once, and a second later
  } cases[] = {
      {"from the start", [&] { manager.ResetCameraInfo(); }, {AtStart, AtStart}},
      {"from here",
       [&] { manager.ResetCameraInfo(true); },
       {"(9, 9, 9) looks (0, 90)", "(-6, 1, 0) looks (0, 90)"}},
      {"the last one, from the start",
       [&] { manager.ResetToLastRotationTargetMotion(); },
       {AtStart, AtStart}},
      {"the last one, as it was left",
       [&] { manager.ResetToLastRotationTargetMotion(true); },
       {"(0, 3.1, 11.8) looks (10, 180)", "(0, 3.1, 11.8) looks (10, 180)"}},
      {"around another",
       [&] {
         manager.SwitchLockTarget(Place("other", {5, 0, 0}));
       },
       {"(5, 7, -10.4) looks (30, 0)", "(5, 7, -10.4) looks (30, 0)"}},
      {"to fly",
       [&] { manager.ChangeToFly(target); },
       {"(-8, 1, 0) looks (0, 90)", "(-8, 1, 0) looks (0, 90)"}},
  };
  // "From here" starts where the camera is and ends 6 m from the target at the same angles, (-6,
  // 1, 0). The last motion "as it was left" keeps its angles (10, 180) but stands at 12 m, not 6:
  // 12 * sin 10 + 1 = 3.1 and 12 * cos 10 = 11.8.
  for (const auto& [name, reset, poses] : cases) {
    SCOPED_TRACE(name);
    // The order matters: this turn around the target is the one to come back to, and the next
    // change then takes the camera away from it to (9, 9, 9).
    manager.ChangeToRotationTargetMotion(target, {.localEulerAngle = {10, 180, 0}, .distance = 6});
    manager.ChangeToRotationPositionMotion({0, 90, 0}, 0, 0, {9, 9, 9}, 0);
    reset();
    EXPECT_EQ(Pose(), poses[0]);
    Step(0.5, 2);
    EXPECT_EQ(Pose(), poses[1]);
  }
  manager.ResetCameraInfo();
  // Ends at 12 m with a pitch of 20 and a yaw of 10: 12 * sin 20 + 1 = 5.1 up.
  manager.AutoMovingCamera();
  Step(0.5, 2);
  EXPECT_EQ(Pose(), "(-2, 5.1, -11.1) looks (20, 10)");
}

TEST_F(Managing, ChangesTheCameraInFiveWays) {
  constexpr const char* AtStart = "(0, 7, -10.4) looks (30, 0)";
  constexpr struct {
    int32_t type;
    const char* pose;  // after a second
    int32_t shake = 0;
  } Cases[] = {{CameraConfig::CAMERA_TYPE_ROTATE, "(-7, 3.7, -7) looks (15, 45)"},
               {CameraConfig::CAMERA_TYPE_ROTATE_DIRECTLY, "(-8, 1, 0) looks (0, 90)"},
               {CameraConfig::CAMERA_TYPE_SHAKE_1, AtStart, 3},
               {CameraConfig::CAMERA_TYPE_SHAKE_2, AtStart, 3},
               {CameraConfig::CAMERA_TYPE_MOVE, "(0, 3.5, -10.2) looks (30, 0)"},
               {-1, AtStart},
               {5, AtStart}};
  // One second is half of the 2 asked for. The slow turn is then at (15, 45), between (30, 0) and
  // (0, 90), and the move is midway between (0, 7, -10.4) and (0, 0, -10). The types -1 and 5
  // leave the camera where it is.
  for (const auto& [type, pose, shake] : Cases) {
    SCOPED_TRACE(type);
    manager.ResetCameraInfo();
    manager.ChangeCamera(type, 0, 90, 8, {0, 0, -10}, 2, "3,1.5", 60);
    // The view angle is there before a frame has passed, and for each type, even those that move
    // nothing.
    EXPECT_EQ(camera.cameraCom().fieldOfView, 60);
    EXPECT_EQ(camera.shake.GetId(), shake);
    // Ended first, so that the pose below shows only what the type did to the camera's place.
    camera.shake.End();
    Step(0.5, 2);
    EXPECT_EQ(Pose(), pose);
  }
  EXPECT_THAT([&] { manager.SetScreenCamera(CameraConfig::CAMERA_TYPE_SHAKE_1, {}, 1); },
              test::Raises("a shake of the camera reads"));
  // The loop left 60, so the call had already set the view angle when it raised the error.
  EXPECT_EQ(camera.cameraCom().fieldOfView, 45);
}

TEST_F(Managing, TellsWhereTheCameraWasGoing) {
  manager.ChangeToRotationTargetMotion(target, {.localEulerAngle = {10, 20, 0}, .distance = 6});
  // No frame has passed yet, so the backup holds the goal that was asked for and not the camera's
  // present pose.
  CameraInfoBackup backup = manager.GetCameraInfoBackup();
  EXPECT_EQ(std::tuple(backup.motionType, backup.distance, backup.target),
            std::tuple(Type::ROTATION_TARGET, 6, Ref(target)));
  EXPECT_EQ(backup.localEulerAngles, Vector3(10, 20, 0));
  manager.ChangeToTargetPositionMotion(nullptr, 1, 5, {1, 2, 3}, 1);
  backup = manager.GetCameraInfoBackup();
  EXPECT_EQ(std::tuple(backup.motionType, backup.rotationMinSpeed), std::tuple(Type::TARGET_POSITION, 5));
  EXPECT_EQ(backup.position, Vector3(1, 2, 3));
}

TEST_F(Managing, AFreeCameraGoesWhereItsNumbersSay) {
  camera.SetDistance(6);
  // The frame goes by the 12 m of the running motion, and the 6 set before it leaves no trace.
  Step();
  EXPECT_EQ(Pose(), "(0, 7, -10.4) looks (30, 0)");
  camera.editorModification = true;
  // Now the setters move the camera themselves, without a Step: 6 * sin 30 + 1 = 4 up and 6 * cos
  // 30 = 5.2 back.
  camera.SetDistance(6);
  EXPECT_EQ(Pose(), "(0, 4, -5.2) looks (30, 0)");
  camera.SetRotationX(0);
  EXPECT_EQ(Pose(), "(0, 1, -6) looks (0, 0)");
  camera.SetRotationY(90);
  EXPECT_EQ(Pose(), "(-6, 1, 0) looks (0, 90)");
}

TEST_F(Managing, ATestActionActsOnceWhenItIsSwitchedOn) {
  Step();
  SceneObject& object = camera.GetOwner();
  object.Get<RotateCamera>()->rotation = {0, 90, 0};
  object.Get<RotateCamera>()->distance = 8;
  object.Get<MoveCamera>()->position = {1, 2, 3};
  object.Get<CameraLookAt>()->targetPosition = {-5, 0, 0};
  const std::pair<const char*, const char*> cases[] = {{"RotateCamera", "(-8, 1, 0) looks (0, 90)"},
                                                       {"MoveCamera", "(1, 2, 3) looks (0, 0)"},
                                                       {"CameraLookAt", "(-5, 0, 0) looks (0, 90)"}};
  for (const auto& [name, pose] : cases) {
    // The actions share run and reset through their base, so one loop can drive them all.
    auto& action = static_cast<CameraAction&>(*object.Get(name));
    action.run = true;
    Step();
    EXPECT_EQ(Pose(), pose);
    manager.ResetCameraInfo();
    const std::string atStart = Pose();
    // run is still on in this frame, yet the pose stays: only the change from off to on counts.
    Step();
    EXPECT_EQ(Pose(), atStart);
    // The action has to see a frame with run off before it can act again. With reset on as well,
    // the camera ends at its start and reset clears itself.
    action.run = false;
    Step();
    action.run = action.reset = true;
    Step();
    EXPECT_EQ(Pose(), atStart);
    EXPECT_FALSE(action.reset);
  }
}

class OverThePicture : public CameraTest {
 protected:
  // The recorder puts the object's name into its lines, so the expected ones can say "eye".
  OverThePicture() { camera.GetOwner().SetName("eye"); }
};

TEST_F(OverThePicture, NothingShowsUntilThereArePostEffects) {
  Step();
  // Six calls find no effects, but the message may come only once.
  for (int i = 0; i < 2; ++i) {
    manager.FlashCamera(1);
    manager.BlackCamera(1, 1);
    camera.SetRadialBlurColorFul(true);
  }
  EXPECT_THAT(TakeInfo(), Contains("there are no post effects").Times(1));
}

TEST_F(OverThePicture, TheCfgSwitchesTheBloomOnAndSaysHowSoftItIs) {
  Step();
  test::PostEffectRecorder& effects = test::PostEffectRecorder::Install();
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"", "off", "0.05"}, {"0.3", "on", "0.3"}, {"yes", "on", "0"}};
  for (const auto& [cfg, isOn, softKnee] : cases) {
    SystemConfig::Instance().CfgNodeData.Set("BloomEnabled", cfg);
    // The cfg is read anew for each added component, once a frame has passed. An empty cfg leaves
    // the bloom off with a softness of 0.05; text that is no number switches it on with 0.
    camera.GetOwner().Add<VornMainCamera>();
    Step();
    EXPECT_THAT(effects.Take(),
                ElementsAre("InitAll on eye: ", fmt::format("SetBloomEnabled on eye: {}", isOn),
                            "SetBloomThreshold on eye: 2", "SetBloomMaxBrightness on eye: 2",
                            fmt::format("SetBloomSoftKnee on eye: {}", softKnee),
                            "SetBloomRadius on eye: 5.5", "SetBloomIntensity on eye: 1"));
  }
}

TEST_F(OverThePicture, ColoursAndBlurGoToThePostEffects) {
  test::PostEffectRecorder& effects = test::PostEffectRecorder::Install();
  manager.FlashCamera(0.5f);
  // Take hands over only the lines since the last Take, so each list is complete for the calls
  // just made.
  EXPECT_THAT(effects.Take(),
              ElementsAre("SetScreenWhiteAlpha on eye: 0.5", "SetScreenWhiteColor on eye: (1 1 1 1)",
                          "SetScreenWhiteEnabled on eye: on"));
  manager.FlashCamera(0);
  EXPECT_THAT(effects.Take(), Contains("SetScreenWhiteEnabled on eye: off"));
  manager.PlayScreenWhite(0, 1, 2);
  EXPECT_THAT(effects.Take(), ElementsAre("SetScreenWhiteColor on eye: (1 1 1 1)",
                                          "ScreenWhite on eye: 0 to 1 in 2, then off"));
  // finish ends the running fade, and only then may the white be switched off and its alpha go
  // back to 0.
  const auto expectClearScreen = [&] {
    effects.finish();
    EXPECT_THAT(effects.Take(),
                ElementsAre("SetScreenWhiteEnabled on eye: off", "SetScreenWhiteAlpha on eye: 0"));
  };
  expectClearScreen();

  manager.BlackCamera(0.8f, 2);
  EXPECT_THAT(effects.Take(),
              ElementsAre("SetScreenWhiteColor on eye: (0 0 0 1)", "SetScreenWhiteEnabled on eye: on",
                          "ScreenWhite on eye: now to (0 0 0 1) 0.8 in 2"));
  expectClearScreen();

  camera.SetRadialBlurColorFul(true, {.darkness = 5});
  // Only the darkness was given; 0.1, 40 and 1 are the defaults of the other settings.
  EXPECT_THAT(effects.Take(),
              ElementsAre("SetRadialBlurEnabled on eye: on", "SetRadialBlurDarkness on eye: 5",
                          "SetRadialBlurStrength on eye: 0.1", "SetRadialBlurSharpness on eye: 40",
                          "SetRadialBlurVignetteSize on eye: 1"));
  const auto playBlur = [&](bool isOn, bool disableOnPlayFinish) {
    effects.isRadialBlurOn = isOn;
    camera.PlayRadialBlurColorFul({}, {1, 2, 3, 4}, 5, {}, disableOnPlayFinish);
    return effects.Take();
  };
  // A blur that is off and should be off at the end is not played at all. Without that wish it
  // plays, and one that is on plays and is then switched off.
  EXPECT_THAT(playBlur(false, true), IsEmpty());
  EXPECT_THAT(playBlur(false, false), ElementsAre("RadialBlur on eye: 0 0.1 40 1 to 1 2 3 4 in 5"));
  EXPECT_THAT(playBlur(true, true), ElementsAre("RadialBlur on eye: 0 0.1 40 1 to 1 2 3 4 in 5, then off"));
}
}  // namespace
}  // namespace view

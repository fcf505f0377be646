#include "view/camera/camera_test.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "engine/core/entity/entity_mgr.h"
#include "graphics/post_effect_recorder.h"
#include "lua/api/bound_classes.h"
#include "platform/input/touches.h"
#include "platform/render/scene_look.h"
#include "platform/types/type_registry.h"
#include "support/run_case.h"
#include "view/camera/role_preview_camera.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

namespace {
using namespace platform;
using test::Lines;
using testing::Contains, testing::ElementsAre, testing::IsEmpty;

// The player stands 5 m to the right of the target, and a wolf, which is entity 7, 5 m to the left.
struct LuaFacadeCamera : view::CameraTest {
  LuaFacadeCamera() {
    lua_api::BindClasses(lua);
    lua.Globals().Set("target", target);
    manager.SetFollowingTarget(target);
    player.actor = MakeModel("player", {5, 0, 0});
    EntityPlayer::Shared().Player = player;
    SteeredPlayer::ThePlayer() = player;
    TypeRegistry& types = TypeRegistry::Instance();
    EntityMgr& entities = EntityMgr::Instance();
    entities.RegisterEntityType("Wolf", types.Get("EntityCreature"));
    entities.RegisterEntityType("Chest", types.Get("EntityDropItems"));
    const auto giveModel = [](Entity& wolf) {
      static_cast<EntityCreature&>(wolf).actor = MakeModel("wolf", {-5, 0, 0});
      static_cast<EntityCreature&>(wolf).banBeControlled = true;
    };
    entities.CreateEntity(7, "Wolf", Action<Entity&>::Unowned(giveModel));
    entities.CreateEntity(8, "Wolf");
    entities.CreateEntity(9, "Chest");
  }

  static Ref<ACTActor> MakeModel(std::string_view name, Vector3 place) {
    SceneObject& model = Place(name, place).GetOwner();
    SceneObject::Create("slot_camera_pos", model);
    const Ref<ACTActor> actor = model.Add<ACTActor>();
    actor->SetEnabled(false);  // the model stays where it is
    return actor;
  }

  std::string Run(std::string_view script) { return test::RunCase(lua, script); }

  LuaState lua;
  EntityPlayer player;
};

TEST_F(LuaFacadeCamera, GoesWhereScriptsSendIt) {
  constexpr const char* Before = "(1, 2, 3) looks (0, 0)";
  constexpr std::pair<const char*, const char*> Cases[] = {
      {"ChangeToRotationTargetMotion(target, {x=0, y=90, z=0}, 0, 0, 8, 0, true, false)",
       "(-8, 1, 0) looks (0, 90)"},
      {"RecoverCamera({x=0, y=90, z=0}, 0, 0, 8, 0, true, false)", "(-3, 3, 0) looks (0, 90)"},
      {"ChangeToRotationPositionMotion({x=0, y=90, z=0}, 0, 0, {x=9, y=8, z=7}, 0, true)",
       "(9, 8, 7) looks (0, 90)"},
      {"ChangeToTargetPositionMotion(target, 0, 0, {x=-5, y=0, z=0}, 0, true)", "(-5, 0, 0) looks (0, 90)"},
      {"ChangeToRotationTargetMotionForLocal(target, target, {x=0, y=60, z=0}, 0, 0, 8, 0)",
       "(-8, 0, 0) looks (0, 90)"},
      {"FaceToNPC(7, 3, 1)", "(-5, 3, 3) looks (18.4, 180)"},
      {"FixedAngleCamera()", "(5, 8.5, 8.5) looks (45, 180)"},
      {"ChangeCamera(1, 0, 90, 99, 8, {x=0, y=0, z=0}, 99, 99, 99, nil, 60)", "(-8, 1, 0) looks (0, 90)"},
      {"SwitchCameraLockTarget(7)", "(-5, 9, -10.4) looks (30, 0)"},
      {"ResetCameraInfo(false, 9)", "(0, 7, -10.4) looks (30, 0)"},
      {"ResetToNormal(false)", "(0, 7, -10.4) looks (30, 0)"},
      {"StopCurrentCameraMotion()", Before},
      {"FaceToNPC(8, 3, 1)", Before},
      {"FaceToNPC(9, 3, 1)", Before},
      {"SwitchCameraLockTarget(9)", Before},
      {"ResetCameraFaceTo(90) LuaFacade.ResetCameraInfo(false, 9)", "(-10.4, 7, 0) looks (30, 90)"},
      {"SetMapCameraArgs(2) LuaFacade.ResetCameraInfo(false, 9)", "(-11.3, 12.8, 0) looks (45, 90)"},
  };
  target.SetEulerAngles({0, 30, 0});
  for (const auto& [call, pose] : Cases) {
    manager.ResetCameraInfo();
    manager.ChangeToRotationPositionMotion({}, 0, 0, {1, 2, 3}, 0);
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), "");
    Step(0.5, 2);
    EXPECT_EQ(Pose(), pose) << call;
  }
}

TEST_F(LuaFacadeCamera, ComesBackToTheMountOfARider) {
  SceneObject::Create("system")->Add<ACTSystemDriver>();
  const Ref<ACTActor> horse =
      ACTSystemDriver::actorManager().CreateActor(Place("horse", {9, 0, 0}).GetOwner(), 0);
  player.actor->rideId = horse->ID;
  Run("LuaFacade.RecoverCamera({x=0, y=90, z=0}, 0, 0, 8, 0, true, false)");
  EXPECT_EQ(camera.data.target, horse->boneController->GetCameraSlot());
}

TEST_F(LuaFacadeCamera, TakesTheTimeThatScriptsGiveIt) {
  // Turn: seconds, share of speeding up, least speed. Distance: metres, seconds. Place: seconds. Then whether
  // it goes by real time and keeps the zoom.
  constexpr std::pair<const char*, const char*> Cases[] = {
      {"ChangeToRotationTargetMotion(target, {x=0, y=90, z=0}, 4, 0.25, 6, 7, false, true)",
       "4 0.25 0, 6 7, 0, false true"},
      {"RecoverCamera({x=0, y=90, z=0}, 4, 0.25, 6, 7, true, false)", "4 0.25 0, 6 7, 0, true false"},
      {"ChangeToRotationTargetMotionForLocal(target, target, {x=0, y=60, z=0}, 4, 0.25, 6, 7)",
       "4 0.25 0, 6 7, 0, true false"},
      {"ChangeToRotationPositionMotion({x=0, y=90, z=0}, 4, 0.25, {x=9, y=8, z=7}, 5, false)",
       "4 0.25 0, 0 0, 5, false false"},
      {"ChangeToTargetPositionMotion(target, 4, 3, {x=-5, y=0, z=0}, 5, false)",
       "4 0 3, 0 0, 5, false false"},
  };
  for (const auto& [call, times] : Cases) {
    camera.data = {};
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), "");
    const CameraData& data = camera.data;
    const BaseCameraMotion& motion = *camera.currentCameraMotion();
    EXPECT_EQ(fmt::format("{} {} {}, {} {}, {}, {} {}", data.rotationDuration, data.rotationAccelerateRate,
                          data.rotationMinSpeed, data.targetDistance, data.distanceDuration,
                          data.positionDuration, motion.ignoreTimeScale, motion.keepTouchesScale),
              times)
        << call;
  }
}

TEST_F(LuaFacadeCamera, IsCarriedByThePlayerOrAnAnimation) {
  Run("LuaFacade.SetMainCameraToPlayer()");
  EXPECT_EQ(camera.GetOwner().GetParent(), player.actor->GetOwner().FindChild("slot_camera_pos"));
  Run("LuaFacade.ResetMainCameraFromPlayer()");
  EXPECT_FALSE(camera.GetOwner().GetParent());
  camera.accordingMode = CameraAccordingMode::AccordingAnimation;
  Run("LuaFacade.StopCurrentCameraAnimation()");
  EXPECT_EQ(camera.accordingMode, CameraAccordingMode::AccordingMotion);
}

TEST_F(LuaFacadeCamera, GoesWithABoneNowOrLater) {
  Step(0);
  constexpr std::pair<int, bool> Cases[] = {{0, true}, {-5, true}, {150, false}};
  for (const auto& [delay, isNow] : Cases) {
    manager.ResetCameraInfo();
    EXPECT_EQ(Run(fmt::format("LuaFacade.ChangeToBoneAnimationMotion(7, {})", delay)), "");
    EXPECT_EQ(manager.curCameraMotionType() == CameraMotionType::BONE_ANIMATION, isNow);
    Step(0.1, 2);
    EXPECT_EQ(manager.curCameraMotionType(), CameraMotionType::BONE_ANIMATION);
  }
}

TEST_F(LuaFacadeCamera, SeesWhatScriptsLetItSee) {
  Run(R"(
    LuaFacade.ChangeCameraFov(60)
    LuaFacade.ChangeCameraFarClipPlane(500, 0)
    LuaFacade.ChangeCameraNearClipPlane(0.5, 0)
    LuaFacade.ChangeFogStartDistance(20, 0)
    LuaFacade.ChangeFogEndDistance(90, 0)
    LuaFacade.ChangeCameraColor(0.5, 0.25, 1))");
  const Camera& eye = camera.cameraCom();
  const SceneLook& look = SceneLook::Instance();
  EXPECT_EQ(
      fmt::format("{} {} {} {} {}", eye.fieldOfView, eye.farPlane, eye.nearPlane, look.fogStart, look.fogEnd),
      "60 500 0.5 20 90");
  EXPECT_EQ(eye.background, Color(0.5f, 0.25f, 1, 1));

  camera.defaultCullingMask = Layers::MaskOfAll({"Default", "Actor", "Trigger"});
  const LayerMask world = Layers::MaskOf("Default");
  const std::pair<int, LayerMask> modes[] = {
      {0, camera.defaultCullingMask}, {1, world}, {3, world}, {2, 0}, {-1, 0}};
  for (const auto& [mode, layers] : modes) {
    Run(fmt::format("LuaFacade.SetMainCameraMode({})", mode));
    EXPECT_EQ(eye.layers, layers) << mode;
  }
  Run("LuaFacade.HideMainCamera()");
  EXPECT_FALSE(eye.IsEnabled());
  Run("LuaFacade.ShowMainCamera()");
  EXPECT_TRUE(eye.IsEnabled());
}

TEST_F(LuaFacadeCamera, TellsOfItselfAndIsFreeForEditors) {
  camera.GetOwner().SetName("eye");
  manager.ChangeToRotationTargetMotion(target, {.localEulerAngle = {10, 20, 0}, .distance = 6});
  const std::pair<const char*, const char*> cases[] = {
      {"return LuaFacade.GetMainCameraGo().name", "eye"},
      {"return LuaFacade.GetMainCameraTargetTrans() == target", "true"},
      {"local angles, distance = unpack(LuaFacade.GetCameraInfoBackup()) return angles.y, distance", "20 6"},
      {"LuaFacade.SetEditorModification(false)", ""},
      {"LuaFacade.SetCameraCanShake(false) LuaFacade.ShakeCamera(3, 1)", ""},
      {"LuaFacade.SetSlideActive(false)", ""},
  };
  for (const auto& [script, answer] : cases) EXPECT_EQ(Run(script), answer) << script;
  EXPECT_FALSE(Touches::Instance().isMultiTouch);
  EXPECT_FALSE(manager.IsSlideActive());
  EXPECT_EQ(camera.shake.GetId(), 0);
  Run("LuaFacade.SetEditorModification(true) LuaFacade.SetCameraCanShake(true) LuaFacade.ShakeCamera(3, 1)");
  EXPECT_TRUE(camera.editorModification && Touches::Instance().isMultiTouch);
  EXPECT_EQ(camera.shake.GetId(), 3);
}

TEST_F(LuaFacadeCamera, RaisesForWhomItLacks) {
  const auto expect = [this](std::string_view call, std::string_view problem) {
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), fmt::format("case:1: {}", problem)) << call;
  };
  constexpr const char* Recover = "RecoverCamera({x=0, y=90, z=0}, 0, 0, 8, 0, true, false)";
  expect("FaceToNPC(6, 3, 1)", "there is no entity 6");
  expect("SwitchCameraLockTarget(6)", "there is no entity 6");
  expect("SwitchCameraLockTarget(8)", "entity 8 has no model");
  player.actor = nullptr;
  EXPECT_EQ(Run("LuaFacade.FixedAngleCamera()"), "");
  EXPECT_EQ(manager.curCameraMotionType(), CameraMotionType::FIXED_ANGLE) << "on its last target";
  EntityPlayer::Shared().Player = nullptr;
  for (const char* call : {Recover, "FixedAngleCamera()"}) expect(call, "there is no player");
  EXPECT_EQ(Run("LuaFacade.SetMapCameraArgs(99)"), "");
  EXPECT_THAT(TakeLog(), Lines("99", "empty cameraInitial: 99"));

  manager.ResetCameraInfo();
  DestroyNow(Ref(camera.cameraCom()));
  EXPECT_EQ(Run("LuaFacade.SetMapCameraArgs(2)"), "");
  EXPECT_THAT(TakeLog(), Lines("SetMapCameraArgs Error: 2 null reference"));

  manager.mainCamera = nullptr;
  for (const char* call : {"GetMainCameraGo()", "GetMainCameraTargetTrans()", "SetEditorModification(true)",
                           "SetRadialBlurColorFul(true, 5)"})
    expect(call, "there is no main camera");
  for (const char* call : {"ChangeCameraColor(1, 1, 1)", "SetMainCameraMode(0)", "SetLoadingEffect(true)",
                           "PlayScreenWhite(0, 1, 1)", "StopCurrentCameraMotion()"})
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}", call)), "") << call;
}

TEST_F(LuaFacadeCamera, PreviewsOneRole) {
  Transform &first = Place("first", {}), &second = Place("second", {});
  lua.Globals().Set("first", first);
  lua.Globals().Set("second", second);
  EXPECT_EQ(Run("LuaFacade.SetRolePreviewCameraArgs(10, 0, 0, 0)"), "") << "nobody yet";
  EXPECT_EQ(Run("LuaFacade.SetRolePreviewCamera(first, {x=1, y=0, z=0}) "
                "LuaFacade.SetRolePreviewCamera(second, {x=2, y=0, z=0}) "
                "LuaFacade.SetRolePreviewCameraArgs(10, 0, 3, 0)"),
            "");
  Step(0.1, 100);
  EXPECT_THAT(first.GetPosition(), test::IsNear({1, 3, 10}));
  EXPECT_EQ(second.GetPosition(), Vector3::Zero);

  DestroyNow(first.GetOwner());
  Run("LuaFacade.SetRolePreviewCamera(second, {x=2, y=0, z=0})");
  Step();
  EXPECT_NE(second.GetPosition(), Vector3::Zero);
}

TEST_F(LuaFacadeCamera, PlaysWithTheWholePicture) {
  camera.GetOwner().SetName("eye");
  test::PostEffectRecorder& effects = test::PostEffectRecorder::Install();
  Run("LuaFacade.PlayScreenWhite(1, 0, 0.5)");
  EXPECT_THAT(effects.Take(), Contains("ScreenWhite on eye: 1 to 0 in 0.5, then off"));
  Run("LuaFacade.SetRadialBlurColorFul(true, 5)");
  EXPECT_THAT(effects.Take(),
              ElementsAre("SetRadialBlurEnabled on eye: on", "SetRadialBlurDarkness on eye: 5",
                          "SetRadialBlurStrength on eye: 0.1", "SetRadialBlurSharpness on eye: 40",
                          "SetRadialBlurVignetteSize on eye: 1"));
  Run("LuaFacade.BlackCamera(1, 1) LuaFacade.SetGlobalRim(1)");
  EXPECT_THAT(effects.Take(), IsEmpty());

  constexpr const char* Closes = "RadialBlur on eye: 0 0.1 40 1 to 100 0.5 -100 0 in 0.5";
  constexpr const char* Opens = "RadialBlur on eye: 100 0.5 -100 0 to 0 0.1 40 1 in 1, then off";
  constexpr struct {
    int32_t quality;
    bool isBlurred, isLoading;
    const char* play;  // null for none
  } Cases[] = {{1, false, true, Closes},
               {1, true, false, Opens},
               {0, false, true, nullptr},
               {0, false, false, nullptr},
               {0, true, false, Opens}};
  for (const auto& [quality, isBlurred, isLoading, play] : Cases) {
    PlayerSettingManager::GetInstance().curQualityLevel = quality;
    effects.isRadialBlurOn = isBlurred;
    Run(fmt::format("LuaFacade.SetLoadingEffect({})", isLoading));
    EXPECT_EQ(effects.Take(), play ? std::vector<std::string>{play} : std::vector<std::string>());
  }
}
}  // namespace

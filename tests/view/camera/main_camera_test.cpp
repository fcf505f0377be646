/*
 * Drives the camera manager through a main camera that it loads by itself and checks the resulting
 * pose as text. Wishes go to the manager, Finish() lets pending loads end, Step() runs frames, and
 * Pose() reads where the camera stands. MainCamera supplies a target at the origin, and
 * CameraOfPlayer adds a player with a pooled model. Because the manager is a singleton, a wish
 * stays in force until another replaces it, so the order of calls within a test matters.
 */
#include "act/actor/pooled_characters_test.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/assets/bundle.h"
#include "platform/assets/loading.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/camera_test.h"
#include "view/camera/skill_preview_camera.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

namespace view {
namespace {
using namespace platform;
using test::Lines;
using testing::IsEmpty;

constexpr const char* RigPath = "Camera/RoundFlight.prefab";
// This fits a camera 12 m back at a pitch of 30 degrees from a point 1 m above the target: 12 *
// sin 30 + 1 = 7 and 12 * cos 30 = 10.39.
constexpr const char* BehindTarget = "(0, 7, -10.4) looks (30, 0)";

// The sample's own main camera, which the manager loads.
class MainCamera : public act::PooledCharactersTest {
 protected:
  // The target has to outlive ChangeScene(), since the fixture holds it by plain reference and the
  // camera should still have something to follow afterwards.
  MainCamera() { target.GetOwner().Persist(); }

  // Poses can be read only after this, because Pose() dereferences the camera's transform, which
  // is there once Finish() has let the load end.
  void Load() {
    manager.SetMapCameraArgs(1);
    manager.SetFollowingTarget(target);
    Finish();
  }
  std::string Pose() const { return PoseOf(*manager.CameraTransform()); }

  // All goes that doesn't persist.
  static void ChangeScene() {
    // An empty scene in a bundle built in memory is enough. The bundle is unloaded only after the
    // frame in which the scene changes.
    const auto cave = platform::Bundle::FromBytes(BundleWriter().Add("Cave", "scene", "{}").Write());
    const auto loading = Scenes::Load("Cave", SceneLoad::Single);
    Step();
    cave->Unload(true);
  }

  CameraManager& manager = CameraManager::GetInstance();
  Transform& target = SceneObject::Create("target")->GetTransform();
};

// Until the camera is loaded the motion type stays NONE, yet the map arguments, both clip planes,
// the hiding and the target are remembered. They show as soon as it has come: it is loaded but
// hidden, so Camera::Main() finds nothing before ShowMainCamera().
TEST_F(MainCamera, WhatWasAskedBeforeItCameCountsThen) {
  int loaded = 0;
  EventDispatcher::AddEventListener(CameraEvents::Instance().ON_MAIN_CAMERA_LOADED,
                                    Action<>::Unowned([&] { ++loaded; }));
  manager.SetMapCameraArgs(2);
  manager.ChangeCameraNearClipPlane(0.5f);
  manager.ChangeCameraFarClipPlane(900);
  manager.HideMainCamera();
  manager.SetFollowingTarget(target);
  EXPECT_EQ(manager.curCameraMotionType(), CameraMotionType::NONE);
  EXPECT_EQ(manager.GetCameraInfoBackup().motionType, CameraMotionType::NONE);
  Finish();
  EXPECT_EQ(loaded, 1);
  EXPECT_FALSE(Camera::Main());

  manager.ShowMainCamera();
  const Ref<Camera> camera = Camera::Main();
  ASSERT_TRUE(camera);
  EXPECT_EQ(std::tuple(camera->nearPlane, camera->farPlane, camera->fieldOfView), std::tuple(0.5f, 900, 50));
  target.SetPosition({20, 0, 0});
  Step();
  // With these map arguments the camera stands 11.3 m from its target along x, and 20 - 11.3 =
  // 8.7.
  EXPECT_EQ(Pose(), "(8.7, 12.8, 0) looks (45, 90)");
  ChangeScene();
  EXPECT_TRUE(camera);
}

using NoMainCamera = test::AssetsTest;

// Even null as a target starts the load. It fails here, and the manager has to bear a second wish
// without a camera.
TEST_F(NoMainCamera, IsAskedForOnce) {
  Start({}, {});
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetFollowingTarget(nullptr);
  Finish();
  EXPECT_THAT(TakeLog(),
              Lines("MainCamera.prefab", "CreateActor modelName:Camera/MainCamera.prefab is null"));
  manager.SetFollowingTarget(nullptr);
  Finish();
  EXPECT_FALSE(manager.mainCamera);
}

TEST_F(MainCamera, FollowsOnHoweverItWasLost) {
  // A camera that hangs on something goes when its carrier goes. Without the cart it would outlive
  // the change of scene, and nothing would be lost.
  const auto hang = [&](SceneObject& carrier) {
    manager.mainCamera->GetOwner().SetParent(carrier, Keep::World);
  };
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"itself", [&] { Destroy(Ref(manager.mainCamera->GetOwner())); }},
      {"with a rig",
       [&] {
         manager.ChangeToCameraAnimation(RigPath);
         Finish();
         Destroy(Scenes::Find("RoundFlight(Clone)"));
       }},
      {"with the scene",
       [&] {
         hang(*SceneObject::Create("cart"));
         ChangeScene();
       }},
      {"hidden",
       [&] {
         // Hiding belongs to the manager and not to the lost object: the replacement comes hidden
         // too and appears only after ShowMainCamera().
         manager.HideMainCamera();
         Destroy(Ref(manager.mainCamera->GetOwner()));
         Finish();
         EXPECT_FALSE(Camera::Main());
         manager.ShowMainCamera();
       }},
  };
  Load();
  for (const auto& [name, lose] : ways) {
    SCOPED_TRACE(name);
    // This reference turns false once the old camera is destroyed, which proves that the pose
    // below comes from a new one.
    const Ref<VornMainCamera> lost = manager.mainCamera;
    lose();
    Finish();
    EXPECT_FALSE(lost);
    ASSERT_TRUE(Camera::Main());
    EXPECT_EQ(Pose(), BehindTarget);
  }
}

TEST_F(MainCamera, RidesOnAnAnimationThatPlaysByItself) {
  Load();
  Ref<SceneObject> rig;
  manager.ChangeToCameraAnimation(
      RigPath, Action<Ref<SceneObject>>::Unowned([&](Ref<SceneObject> made) { rig = made; }));
  Finish();
  ASSERT_TRUE(rig);
  EXPECT_EQ(manager.GetCameraInfoBackup().accordingMode, CameraAccordingMode::AccordingAnimation);
  const std::string early = Pose();
  Step(8);
  EXPECT_NE(Pose(), early);
  EXPECT_EQ(Pose(), "(0, 6.4, -9.7) looks (28, 0)");
  // New map arguments don't disturb the ride. They are kept and give the pose after the animation
  // has been stopped.
  manager.SetMapCameraArgs(2);
  EXPECT_EQ(Pose(), "(0, 6.4, -9.7) looks (28, 0)");

  // Stopping comes before destroying the rig, so that the camera has left it and isn't destroyed
  // along with it. The last check shows that it also outlives a scene again.
  manager.StopCurrentCameraAnimation();
  Destroy(rig);
  Step();
  EXPECT_EQ(Pose(), "(-11.3, 12.8, 0) looks (45, 90)");
  const Ref<VornMainCamera> camera = manager.mainCamera;
  ChangeScene();
  EXPECT_TRUE(camera);
}

TEST_F(MainCamera, GoesOnWhereNothingCanCarryIt) {
  Load();
  manager.SetMainCameraToPlayer();
  EXPECT_THAT(TakeLog(), Lines("the player has no bone for the camera"));
  manager.ChangeToCameraAnimation("Camera/Nothing.prefab");
  Finish();
  EXPECT_THAT(TakeLog(), Lines("Camera/Nothing.prefab", "因为路径为Camera/Nothing.prefab找不到资源"));
  // A prefab that can't be found leaves the old motion running: the target's 5 m along z turn
  // -10.4 into -5.4.
  target.SetPosition({0, 0, 5});
  Step(1);
  EXPECT_EQ(Pose(), "(0, 7, -5.4) looks (30, 0)");

  manager.ChangeToCameraAnimation("Scenery/Tent.prefab");
  Finish();
  EXPECT_THAT(TakeLog(), Lines("\"Tent(Clone)\" has no camera_slot"));
  EXPECT_EQ(Pose(), "(0, 0, 0) looks (0, 0)");
  ChangeScene();
  // No Finish() or Step() follows, so the camera has to be there already and take its place within
  // the call.
  manager.SetFollowingTarget(target);
  EXPECT_EQ(Pose(), "(0, 7, -5.4) looks (30, 0)");
}

// A guard whose eyes are 1.6 m above the ground.
class CameraOfPlayer : public MainCamera {
 protected:
  // The callback hands the model to the new creature, which works because the member guard is
  // initialized before this body runs. The player is in place before the camera is loaded.
  CameraOfPlayer() {
    EntityMgr& registry = EntityMgr::Instance();
    registry.RegisterDefaultEntityType(TypeRegistry::Instance().Get("EntityCreature"));
    const auto give = [&](Entity& creature) {
      static_cast<EntityCreature&>(creature).actor = guard;
      static_cast<EntityCreature&>(creature).banBeControlled = true;
    };
    SteeredPlayer::ThePlayer() = registry.CreateEntity(7, "Guard", Action<Entity&>::Unowned(give));
    Load();
  }

  const Ref<ACTActor> guard = Take(Guard);
};

TEST_F(CameraOfPlayer, GoesWithABone) {
  const Ref<Transform> slot = guard->boneController->GetAnimCameraPos();
  ASSERT_TRUE(slot);
  manager.ChangeToBoneAnimationMotion(7);
  // Two places show that the bone is read again in a later frame and not just once at the start.
  for (const Vector3 place : {Vector3{3, 0, 1}, Vector3{4, 0, 1}}) {
    guard->SetPosition(place);
    Step();
    EXPECT_EQ(Pose(), PoseOf(*slot));
  }
  const std::string last = Pose();
  // An inactive bone no longer leads the camera, which stays where it was although the guard moves
  // away. An unknown entity has the same effect, even with the bone active again.
  slot->GetOwner().SetActive(false);
  guard->SetPosition({});
  Step();
  EXPECT_EQ(Pose(), last);
  slot->GetOwner().SetActive(true);
  manager.ChangeToBoneAnimationMotion(8);  // nobody
  Step();
  EXPECT_EQ(Pose(), last);
}

TEST_F(CameraOfPlayer, LooksThroughHisEyesAndEasesBack) {
  guard->TurnTo({0, 90, 0});
  manager.SetMainCameraToPlayer();
  guard->SetPosition({5, 0, 0});
  manager.ResetCameraInfo();  // counts when it is back
  Step();
  const Transform& camera = *manager.CameraTransform();
  EXPECT_THAT(camera.GetPosition(), test::IsNear({5.2f, 1.6f, 0}, 0.1f));
  EXPECT_THAT(camera.GetForward(), test::IsNear({0.99f, -0.14f, 0}, 0.1f));

  manager.ResetMainCameraFromPlayer();
  Step(0.5);
  // Halfway in time the yaw is about half of 90 degrees. The camera swings round its target
  // instead of cutting across: a straight line from x = 5.2 to 0 would pass 2.6, not -5.9.
  EXPECT_EQ(Pose(), "(-5.9, 3.8, -5.8) looks (18.5, 45.6)");
  Step(0.5);
  EXPECT_EQ(Pose(), BehindTarget);
  Step();
  manager.SetMapCameraArgs(2);
  EXPECT_EQ(Pose(), "(-11.3, 12.8, 0) looks (45, 90)");  // at once, as before
}

TEST_F(CameraOfPlayer, TheWayBackEndsWithTheNextMotion) {
  manager.SetMainCameraToPlayer();
  manager.ResetMainCameraFromPlayer();
  Step(0.5);
  // The first call has no durations and sets the start at once. The second needs 4 s for 4 m, so
  // two frames of one second give x = 2. A way back still at work would pull the camera off this
  // line.
  manager.ChangeToRotationPositionMotion({}, 0, 0, {0, 9, 0}, 0);
  manager.ChangeToRotationPositionMotion({}, 4, 0, {4, 9, 0}, 4);
  Step(1, 2);
  EXPECT_EQ(Pose(), "(2, 9, 0) looks (0, 0)");
}

TEST_F(CameraOfPlayer, LetsGoOfAModelThatGoesToThePool) {
  CameraTargetProxy& proxy = CameraTargetProxy::instance();
  const Ref<Transform> slot = guard->boneController->GetCameraSlot();
  const std::pair<const char*, std::function<void()>> looks[] = {
      {"in a close-up", [&] { manager.ChangeToCloseUpMotion(slot, {}); }},
      {"from behind", [&] { manager.SetFollowingTarget(slot); }},
      {"from behind, by the proxy",
       [&] {
         proxy.SetTargetTransform(slot);
         manager.SetFollowingTarget(proxy.GetTransform());
       }},
      {"locked on",
       [&] {
         proxy.SetTargetTransform(target);
         manager.SetFollowingTarget(target);
         manager.lockCameraType = LockCameraType::BothInView;
         manager.SetLockingTarget(slot);
       }},
      {"past the player",
       [&] {
         // This entry names no target to follow and relies on the one that the entry before it has
         // set, so the two must keep their order.
         manager.lockCameraType = LockCameraType::PastPlayer;
         manager.SetLockingTarget(slot);
       }},
      {"by an animation", [&] { manager.ChangeToBoneAnimationMotion(7); }},
  };
  for (const auto& [how, look] : looks) {
    guard->SetPosition({5, 0, 3});
    look();
    Step(0.05, 200);
    const std::string last = Pose();
    GiveBack(guard);
    // The pool hands out the very same object again, so a reference to its slot is still valid but
    // now belongs to another creature. The camera therefore has to let go when the model is given
    // back; testing the reference later would not be enough.
    ASSERT_EQ(Take(Guard), guard) << "the next creature gets it";
    guard->SetPosition({-5, 0, 30});
    Step(0.05, 9);
    EXPECT_EQ(Pose(), last) << how;
  }

  manager.ChangeToCloseUpMotion(slot, {});  // as in a talk, and then the player changes his horse
  GiveBack(guard);
  manager.CheckSetFollowingTarget(target);
  EXPECT_EQ(Pose(), BehindTarget);
}

TEST_F(CameraOfPlayer, StaysWithARiderWhoseMountGoesToThePool) {
  const Ref<ACTActor> horse = Take(Horse);
  guard->rideController->Mount(*horse);
  // The slot is asked for while he is mounted. Giving back the horse must not count as giving back
  // the rider, whom the camera still follows to x = 40.
  manager.SetFollowingTarget(guard->boneController->GetCameraSlot());
  GiveBack(horse);
  guard->SetPosition({40, 0, 0});
  Step();
  EXPECT_THAT(Pose(), testing::StartsWith("(40, "));
}

TEST_F(CameraOfPlayer, APreviewLetsGoOfItsModel) {
  const Ref<SceneObject> eye = SceneObject::Create("eye");
  eye->Add<Camera>();
  const Ref<SkillPreviewCamera> preview = eye->Add<SkillPreviewCamera>();
  // The second round aims at the same model after it has been in the pool, so letting go once must
  // not keep the preview from taking it again.
  for (const Vector3 place : {Vector3{3, 0, 0}, Vector3{4, 0, 0}}) {
    preview->SetTarget(guard->GetBody());
    guard->SetPosition(place);
    Step();
    EXPECT_EQ(eye->GetTransform().GetPosition().x, place.x);
    GiveBack(guard);
    Take(Guard)->SetPosition({50, 0, 0});
    Step();
    EXPECT_EQ(eye->GetTransform().GetPosition().x, place.x);
  }
}

TEST_F(CameraOfPlayer, StaysInTheSceneWhenHisModelGoesToThePool) {
  manager.SetMainCameraToPlayer();
  GiveBack(guard);
  // The camera hangs on the model at that moment. It has to come off before the model is put away,
  // and this is checked without a frame in between.
  EXPECT_TRUE(Camera::Main());
  manager.ResetMainCameraFromPlayer();
  Step(1);
  EXPECT_EQ(Pose(), BehindTarget);
}
}  // namespace
}  // namespace view

/*
 * Checks motions that place the camera by fixed numbers or by a rig. The first group moves the
 * target after the change and expects the full offset from it one frame later, without trailing.
 * It also checks that a talk face to face leaves neither its hidden layer nor its height to the
 * next motion. The second group loads the prefab for the flight, where the camera copies a
 * transform inside the rig.
 */
#include "engine/core/constants/physics_layer_define.h"
#include "platform/scene/scene.h"
#include "resource/sample_content_test.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

class FixedMotions : public CameraTest {};

TEST_F(FixedMotions, TheyStandByOneRule) {
  CameraTargetProxy::instance().SetTargetTransform(Place("player", {30, 0, 0}));
  target.SetEulerAngles({0, 90, 0});
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { manager.ChangeToFixedAngleMotion(target, 45, 12); }, "(1, 8.5, 8.5) looks (45, 180)"},
      {[&] {
         manager.ChangeToFaceTargetMotion(target, {9, 9, 9}, 3, 1.5f);
       },
       "(4, 1.5, 0) looks (26.6, -90)"},
      {[&] {
         manager.ChangeToDragSkillMotion(target, {9, 9, 9}, 99);
       },
       "(30, 7.1, -7.1) looks (45, 0)"},
  };
  // The fixed angle stands 12 * sin 45 = 8.5 up and as far back. Face to face, the camera is 3 m
  // along the target's forward, which is x, and 1.5 up: from x = 1 that is 4, looking down by
  // atan(1.5 / 3) = 26.6. The drag skill goes around the proxy's player at x = 30 and not around
  // the target.
  for (const auto& [change, where] : cases) {
    target.SetPosition({0, 0, 0});
    change();
    Step();
    target.SetPosition({1, 0, 0});
    Step();
    EXPECT_EQ(Pose(), where);
  }
}

TEST_F(FixedMotions, FaceToFaceNoCharactersAreSeen) {
  const LayerMask all = manager.Camera()->layers;
  manager.ChangeToFaceTargetMotion(target, {}, 3, 1);
  EXPECT_EQ(manager.Camera()->layers, all & ~Layers::Bit(PhysicsLayerDefine::Instance().LAYER_ACTOR));
  manager.SetFollowingTarget(target);
  // The mask has to come back whole, with nothing but the actor bit taken out in between.
  EXPECT_EQ(manager.Camera()->layers, all);
}

TEST_F(FixedMotions, AfterATalkTheCameraIsAsHighAsTheMapWantsIt) {
  constexpr int32_t TheSame = 0;
  constexpr std::pair<int32_t, const char*> Cases[] = {{TheSame, "(0, 7, -10.4) looks (30, 0)"},
                                                       {2, "(-11.3, 12.8, 0) looks (45, 90)"}};
  // The 9 of the talk must not stay as the height. The same map gives 6 + 1 = 7; map 2, with 16 m,
  // 45 degrees and 1.5, gives 16 * sin 45 + 1.5 = 12.8.
  for (const auto& [nextMap, pose] : Cases) {
    manager.ChangeToFaceTargetMotion(target, {}, 3, 9);
    manager.SetMapCameraArgs(nextMap);
    manager.SetFollowingTarget(target);
    EXPECT_EQ(Pose(), pose);
  }
}

// With the camera and the rig of the content.
class Flying : public test::SampleContentTest {
 protected:
  Ref<SceneObject> MakeRig(Vector3 position) {
    const Ref<SceneObject> rig = GetInstance("Camera/fly.prefab");
    rig->GetTransform().SetPosition(position);
    return rig;
  }

  CameraManager& manager = CameraManager::GetInstance();
};

TEST_F(Flying, TheCameraFliesWithTheRigAsSoonAsThereIsOne) {
  manager.SetFollowingTarget(SceneObject::Create("target")->GetTransform());
  Finish();
  const Transform& camera = *manager.CameraTransform();
  const Vector3 before = camera.GetPosition();
  // Without a rig this changes neither the place nor the motion type, but the wish is kept: the
  // rigs below are taken up without asking again.
  manager.ChangeToLookAtTargetForwardMotion(nullptr, {});
  Step();
  EXPECT_EQ(camera.GetPosition(), before);
  EXPECT_EQ(manager.curCameraMotionType(), CameraMotionType::ROTATION_TARGET);

  for (const Vector3 place : {Vector3{100, 0, 0}, Vector3{0, 0, 200}}) {
    const Ref<SceneObject> rig = MakeRig(place);
    Step();
    const Vector3 first = camera.GetPosition();
    EXPECT_NEAR(Distance(first, place), 11, 1);
    Step(1);
    EXPECT_GT(Distance(camera.GetPosition(), first), 1);
    const Transform& eye = rig->FindChild("Camera")->GetTransform();
    EXPECT_THAT(camera.GetPosition(), test::IsNear(eye.GetPosition()));
    EXPECT_THAT(camera.GetRotation(), test::IsNear<Quaternion>(eye.GetRotation()));
    // The next round shows that a second rig elsewhere is found after the first is gone.
    DestroyNow(rig);
  }
}
}  // namespace
}  // namespace view

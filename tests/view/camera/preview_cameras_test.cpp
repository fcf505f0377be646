/*
 * Checks the cameras that show a model in a preview, and the snapshots of the ground. A preview
 * component sits on the same object as a plain camera and moves that object in each frame, so the
 * tests set arguments and a target, run frames and read the object's pose. For skill and head, the
 * arguments also turn the creature that is being shown.
 */
#include "graphics/effects/render_texture_material_helper.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_rt_manager.h"
#include "view/camera/camera_test.h"
#include "view/camera/head_preview_camera.h"
#include "view/camera/role_preview_camera.h"
#include "view/camera/skill_preview_camera.h"

namespace view {
namespace {
using namespace platform;

struct PreviewCameras : test::GameTest {
  std::string PoseAfter(int frames) const {
    Step(test::WorldTest::FrameSeconds, frames);
    return PoseOf(eye.GetTransform());
  }

  // The object has to be declared before the camera, which is added to it during initialization.
  SceneObject& eye = *SceneObject::Create("eye");
  const Ref<Camera> camera = eye.Add<Camera>();
};

TEST_F(PreviewCameras, OfARoleGlidesAndSettlesBesideItsGoal) {
  const Ref<RolePreviewCamera> preview = eye.Add<RolePreviewCamera>();
  preview->SetArgs(10, 0);
  EXPECT_EQ(PoseAfter(5), "(0, 0, 0) looks (0, 0)");
  preview->SetLockPos({10, 0, 0});
  eye.GetTransform().SetPosition({10, 1, 20});
  // Of the 10 m left to the goal at z = 10, 88 % remain after one frame: 10 + 8.8 = 18.8.
  EXPECT_EQ(PoseAfter(1), "(10, 1, 18.8) looks (0, 180)");
  EXPECT_EQ(PoseAfter(100), "(10, 1, 10) looks (0, 180)");

  // The eye is put where a level view would end, so nothing is left to glide and only the turn
  // shows: 2 - 10 * sin 30 = -3 and 10 * cos 30 = 8.7.
  preview->SetArgs(10, 30, 2, 1);
  eye.GetTransform().SetPosition({11, 2, 10});
  EXPECT_EQ(PoseAfter(1), "(11, -3, 8.7) looks (-30, 180)");
  // 88 % of the way stays in each frame. With a turn by one degree that balances at 8.3 degrees and 9.9 m.
  preview->SetArgs(10, 1);
  EXPECT_THAT(PoseAfter(200), testing::StartsWith("(10, -0.4, 9.8) looks (-8.3,"));
}

// As a character does.
struct Walker : Component {
  static constexpr int kLateOrder = -50;
  // World space keeps the walk along x even after the creature has been turned by 90 degrees.
  void OnLateFrame() override { GetTransform().Move(Vector3::Right, Space::World); }
};

TEST_F(PreviewCameras, OfASkillFollowsItsCreatureInTheSameFrame) {
  const Ref<SkillPreviewCamera> preview = eye.Add<SkillPreviewCamera>();
  const Ref<SceneObject> creature = SceneObject::Create("wolf");
  creature->Add<Walker>();
  preview->SetArgs(10, 30, 90, 0.5f);
  EXPECT_EQ(PoseAfter(1), "(0, 0, 0) looks (0, 0)");
  preview->SetTarget(creature->GetTransform());
  // The creature has taken its second step in this very frame. A camera that moved before it would
  // still show x = 1.
  EXPECT_EQ(PoseAfter(1), "(2, 6, -8.7) looks (30, 0)");
  EXPECT_EQ(PoseAfter(1), "(3, 6, -8.7) looks (30, 0)");
  EXPECT_EQ(creature->GetTransform().GetEulerAngles(), Vector3::Zero);
  preview->SetArgs(10, 0, 90, 0.5f, 2);
  // With a target present the angle is applied within the call. Set before there was a target, it
  // left the creature unturned.
  EXPECT_EQ(creature->GetTransform().GetEulerAngles(), Vector3(0, 90, 0));
  EXPECT_EQ(PoseAfter(1), "(4, 2, -10) looks (0, 0)");

  EXPECT_EQ(camera->viewport, Rect(0.5f, 0, 1, 1));
  EXPECT_EQ(camera->clear, CameraClear::Color);
  EXPECT_EQ(camera->layers, ~Layers::MaskOf("UI"));
}

TEST_F(PreviewCameras, OfAHeadStandsBeforeTheFace) {
  const Ref<HeadPreviewCamera> preview = eye.Add<HeadPreviewCamera>();
  const Ref<SceneObject> creature = SceneObject::Create("wolf");
  creature->GetTransform().SetPosition({5, 0, 0});
  creature->GetTransform().SetEulerAngles({0, 70, 0});
  preview->SetTarget(creature->GetTransform());
  // The angle 0 replaces the creature's 70 degrees, so its face points along z and the camera
  // stands there, 10 m before it.
  preview->SetArgs(10, 0, 0, 0.5f, 2, 1);
  EXPECT_EQ(PoseAfter(1), "(6, 2, 10) looks (0, 180)");
  EXPECT_EQ(camera->viewport, Rect(0.5f, 0, 1, 1));
  creature->GetTransform().SetEulerAngles({0, 90, 0});
  // Now the face points along x: 5 + 10, and 1 m more because the sideways offset stays on the
  // world's x axis.
  EXPECT_EQ(PoseAfter(1), "(16, 2, 0) looks (0, -90)");
  preview->SetArgs(10, 30, 90, 0);
  EXPECT_EQ(PoseAfter(1), "(13.7, -4, 0) looks (-30, -90)");
}

struct Snapshots : CameraTest {
  static Ref<RenderTexture> Take() {
    return RenderTextureMaterialHelper::Shared().curRTLoader->LoadRenderTexture();
  }
};

TEST_F(Snapshots, ShowTheGroundBeforeTheMainCameraThatIsThere) {
  CameraRTManager::Init();
  const Ref<RenderTexture> texture = Take();
  // While the main camera stays the same, its texture is reused. Another main camera gets a new
  // one, and without a main camera there is none.
  EXPECT_EQ(Take(), texture);
  const Ref<Camera> eye = camera.GetOwner().GetInChildren<ACTOneShotRTCamera>()->GetOwner().Get<Camera>();
  EXPECT_EQ(eye->target, texture);
  EXPECT_EQ(eye->layers, Layers::MaskOf("Terrain"));

  const Ref<SceneObject> other = SceneObject::Create("other");
  other->Add<Camera>();
  manager.mainCamera = other->Add<VornMainCamera>();
  const Ref<RenderTexture> next = Take();
  EXPECT_NE(next, texture);
  Destroy(other);
  EXPECT_EQ(Take(), nullptr);
}
}  // namespace
}  // namespace view

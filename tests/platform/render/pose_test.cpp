/*
 * Checks that a baked pose can stand in for a skinned mesh in a picture. Copy bakes the skin once
 * and keeps the result as a drawing, which ListDrawings adds to the list it is given. The test
 * takes a picture of the skin, copies it and moves the skin away, so that the next picture can
 * match only if the copy is drawn in its place.
 */
#include "platform/render/pose.h"

#include "platform/picture/painting_test.h"
#include "platform/render/frame_drawings.h"
#include "platform/render/skinned_mesh_renderer.h"

namespace platform {
namespace {
// Shows how a skin was when it was copied.
struct Copier final : FrameDrawer {
  void Copy(const Ref<SkinnedMeshRenderer>& skin) {
    const auto pose = std::make_shared<Pose>();
    pose->Bake({&skin, 1});
    const Transform& place = skin->GetTransform();
    // The matrix leaves out the scale. A model at scale 2 must still fill the same pixels, so the
    // baked points have to bring their size with them.
    drawing = {pose, Matrix::Compose(place.GetPosition(), place.GetRotation(), Vector3::One),
               skin->GetSharedMaterial()};
  }
  void ListDrawings(std::vector<FrameDrawing>& all) const override { all.push_back(drawing); }

  FrameDrawing drawing;
};

using Poses = test::PaintingTest;

// A skin of 0.8 m, on a bone that is turned by a quarter, in a model that is twice as large as usual.
TEST_F(Poses, AreDrawnOnceWhereAndAsLargeAsTheyWere) {
  eye->background = Color::Black;
  const Ref<MeshRenderer> square = Put({0, 0, 0.8f, 0.8f}, 1, {1, 0, 0, 0.5f});
  Geometry geometry = *square->mesh->geometry;
  geometry.boneEnds = {4};
  const Ref<SceneObject> model = SceneObject::Create("model"), bone = SceneObject::Create("bone", model);
  const auto skin = model->Add<SkinnedMeshRenderer>();
  skin->mesh = Mesh::Create("skin", geometry);
  skin->bones = {bone->GetTransform()};
  skin->SetSharedMaterial(square->GetSharedMaterial());
  Destroy(Ref(square->GetOwner()));
  model->GetTransform().SetLocalPlacement({{0, 0, 1}, {}, {2, 2, 2}});
  bone->GetTransform().SetLocalEulerAngles({0, 0, 90});
  Step();
  const std::vector<Color> before = TakePicture();
  EXPECT_EQ(std::ranges::count(before, Color::Black), 12) << "it covers four of 16 pixels";

  const Ref<Copier> copier = SceneObject::Create("copier")->Add<Copier>();
  copier->Copy(skin);
  model->GetTransform().SetPosition({50, 0, 1});
  bone->GetTransform().SetLocalEulerAngles({});
  // The colour is half clear, so a copy that was drawn twice would not match the picture of the
  // skin.
  EXPECT_EQ(TakePicture(), before);

  eye->layers = ~Layers::Bit(copier->GetOwner().GetLayer());
  EXPECT_EQ(std::ranges::count(TakePicture(), Color::Black), 16);
  eye->layers = ~LayerMask();
  eye->replacementShader = Shader::Create("shadow", {});
  EXPECT_EQ(std::ranges::count(TakePicture(), Color::Black), 16) << "copies throw no shadow";
}
}  // namespace
}  // namespace platform

#include "platform/core/random.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::Each;

struct Painting : test::WorldTest {
  Painting() { Pictures::Instance().areWanted = true; }

  // A square much larger than the view. One can see through it if its colour lets one.
  Transform& Put(float distance, Color color) {
    Geometry square{{}, {{0, 1, 2}, {0, 2, 3}}};
    for (const auto [x, y] :
         {Vector2{-9999, -9999}, Vector2{-9999, 9999}, Vector2{9999, 9999}, Vector2{9999, -9999}})
      square.vertices.push_back({{x, y, 0}, {}, {}, color});
    const Ref<MeshRenderer> renderer = SceneObject::Create("square")->Add<MeshRenderer>();
    renderer->mesh = Mesh::Create("square", square);
    renderer->SetSharedMaterial(Material::Create(Shader::Create("plain", {})));
    if (color.a < 1) renderer->GetSharedMaterial()->SetRenderQueue(3000);
    renderer->GetTransform().SetPosition({0, 0, distance});
    return renderer->GetTransform();
  }
  std::vector<Color> Take() const { return Paint({Pass::Of(*eye, 1)}, 64, 64).all; }

  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
};

TEST_F(Painting, ShowsTheNearestThingWhateverTheOrder) {
  Put(3, {1, 0, 0});
  Put(2, {0, 1, 0});
  Put(4, {0, 0, 1});
  EXPECT_THAT(Take(), Each(Color{0, 1, 0}));
}

// A pixel that both triangles of the square painted, or neither, would stand out.
TEST_F(Painting, ShowsNoSeamInWhatOneCanSeeThrough) {
  Transform& square = Put(2, {1, 1, 1, 0.4f});
  Random random(1);
  for (int i = 0; i < 100; ++i) {
    const float tilt = i % 2 ? 30 : 0;
    square.SetEulerAngles({random.Float(-tilt, tilt), random.Float(-tilt, tilt), random.Float(0, 12 * tilt)});
    square.SetPosition({random.Float(-1, 1), random.Float(-1, 1), random.Float(2, 6)});
    ASSERT_THAT(Take(), Each(Color{0.4f, 0.4f, 0.4f}));
  }
}
}  // namespace
}  // namespace platform

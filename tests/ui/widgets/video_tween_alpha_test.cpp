#include "ui/widgets/video_tween_alpha.h"

#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace {
using namespace platform;

struct VideoFades : test::WorldTest {};

TEST_F(VideoFades, StepToTheEndAndPerhapsPastIt) {
  const Ref<SceneObject> screen = SceneObject::Create("screen");
  const Ref<Renderer> renderer = screen->Add<MeshRenderer>();
  const Ref<Material> shared = Material::Create(Shader::Find("Model"));
  renderer->SetSharedMaterial(shared);
  const Ref<VideoTweenAlpha> video = screen->Add<VideoTweenAlpha>();
  struct Case {
    float from, to, duration;
    std::vector<float> alphas;  // at once, and after each frame
    bool ends;
  };
  const Case cases[] = {
      {0, 1, 0.5f, {0, 0.5f, 1, 1.5f, 1.5f}, true},
      {1, 0, 0.5f, {1, 0.5f, 0, 0, 0}, true},
      {1, 0, 0.625f, {1, 0.6f, 0.2f, -0.2f, -0.2f}, true},
      {0.5f, 0.5f, 1, {0.5f, 0.5f, 0.5f, 0.5f, 0.5f}, false},
      {0, 0.75f, 0, {0.75f, 0.75f, 0.75f, 0.75f, 0.75f}, true},
  };
  for (const auto& [from, to, duration, expected, ends] : cases) {
    SCOPED_TRACE(fmt::format("{} to {} in {} s", from, to, duration));
    std::vector<float> alphas;
    const auto note = [&] { alphas.push_back(renderer->GetOwnMaterial()->GetColor("_Color").a); };
    video->SetFromToAlpha(from, to, duration);
    note();
    for (int i = 0; i < 4; ++i) {
      Step(0.25);
      note();
    }
    EXPECT_THAT(alphas, testing::Pointwise(testing::FloatNear(1e-5f), expected));
    EXPECT_EQ(video->IsTweening, !ends);
  }
  EXPECT_FALSE(shared->IsStored("_Color"));
  DestroyNow(shared);
}
}  // namespace

#include "ui/widgets/particle_scaler.h"

#include "platform/render/camera.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace {
using namespace platform;

struct ParticleScalers : test::WorldTest {};

TEST_F(ParticleScalers, FollowTheScaleOfTheirObjectWhileItIsSeen) {
  const Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();
  const Ref<SceneObject> panel = SceneObject::Create("panel"), effect = SceneObject::Create("effect", panel);
  panel->GetTransform().SetPosition({0, 0, 5});
  const Ref<ParticleRenderer> particles = effect->Add<ParticleRenderer>();
  particles->startSize = 2;
  effect->Add<ParticleScaler>();
  constexpr struct {
    Vector3 scale;
    bool isSeen;
    float size;
  } Steps[] = {{{1, 1, 1}, true, 2}, {{0.5f, 2, 1}, true, 1}, {{4, 4, 4}, false, 1},
               {{4, 4, 4}, true, 8}, {{0, 0, 0}, true, 0},    {{0, 1, 1}, true, 0},
               {{4, 4, 4}, true, 8}, {{0, 1, 1}, true, 0},    {{1, 1, 1}, true, 2}};
  for (const auto& [scale, isSeen, size] : Steps) {
    panel->GetTransform().SetLocalScale(scale);
    camera->SetEnabled(isSeen);
    Step();
    EXPECT_EQ(particles->startSize, size) << scale.x;
    const Ref<SceneObject> copy = SceneObject::Copy(*effect, panel);
    Step();
    EXPECT_EQ(copy->Get<ParticleRenderer>()->startSize, size) << "the copy at " << scale.x;
    DestroyNow(copy);
  }
}
}  // namespace

/*
 * Times frames in which effect components animate 999 renderers, against a loop that writes such
 * values straight to the renderers. Both sides build the same Things, three groups that start on
 * one shared material. StepEffects adds one component to each renderer and then times nothing but
 * Frame::Step. WriteValues steps a single frame beforehand and times only its own writes.
 */
#include "foundation/text/a10001.h"
#include "graphics/effects/ground_marks.h"
#include "graphics/effects/material_tween.h"
#include "graphics/effects/uv_anim.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
// Each group gets 1000 / 3 = 333 things by whole division, so there are 999 in all.
constexpr int Count = 1'000;
constexpr float SecondsOfEffects = 1e6f;  // longer than any measurement

// A third of the things fades, a third scrolls, and a third grows on the ground.
struct Things {
  Things() {
    a10001::LoadLocal();
    ShaderDescription description;
    description.floats.Set("_Alpha", 1);
    const Ref<Material> material = Material::Create(Shader::Create("shader", description));
    for (std::vector<Ref<Renderer>>* group : {&fading, &scrolling, &growing}) {
      for (int i = 0; i < Count / 3; ++i) {
        group->push_back(SceneObject::Create("thing")->Add<MeshRenderer>());
        group->back()->SetSharedMaterial(material);
      }
    }
  }

  // Members are built in this order and destroyed in reverse, so the world stands before the
  // constructor makes the first object and outlives the references below.
  const bench::World world;
  std::vector<Ref<Renderer>> fading, scrolling, growing;
};

void StepEffects(benchmark::State& state) {
  const Things things;
  for (const Ref<Renderer>& renderer : things.fading)
    renderer->GetOwner().Add<TweenMaterialAttr>()->Duration = SecondsOfEffects;
  for (const Ref<Renderer>& renderer : things.scrolling) {
    const Ref<UVAnim> scroll = renderer->GetOwner().Add<UVAnim>();
    scroll->Direction = {1, 0};
    scroll->speed = 1;
  }
  for (const Ref<Renderer>& renderer : things.growing)
    renderer->GetOwner().Add<CircleGradientViaScale>()->duration = SecondsOfEffects;
  // The first frame after the components are added stays outside the timing, so work they do only
  // once at their start does not count.
  Frame::Step(FrameSeconds);
  for (auto _ : state) Frame::Step(FrameSeconds);
}

void WriteValues(benchmark::State& state) {
  const Things things;
  Frame::Step(FrameSeconds);
  float value = 0;
  for (auto _ : state) {
    // The value climbs by 0.01 until it reaches 1 and then falls back to 0. It thus differs from
    // the round before, and no write can be skipped as unchanged where it depends on the value.
    value = value < 1 ? value + 0.01f : 0;
    for (const Ref<Renderer>& renderer : things.fading) renderer->propertyBlock.SetFloat("_Alpha", value);
    for (const Ref<Renderer>& renderer : things.scrolling)
      renderer->GetOwnMaterial()->SetTextureOffset("_MainTex", {value, 0});
    for (const Ref<Renderer>& renderer : things.growing) {
      renderer->GetTransform().SetLocalScale(Vector3::One * value);
      const Ref<Material> material = renderer->GetOwnMaterial();
      material->SetFloat("_InternalAlpha", 0.5f);
      material->SetColor("_BaseColor", Color::White);
    }
  }
}

const bench::Row MaterialWrites({.name = "material_writes",
                                 .measured = StepEffects,
                                 .atMost = 2,
                                 .baseline = WriteValues,
                                 .baselineText = "a plain loop that writes the same values"});
}  // namespace

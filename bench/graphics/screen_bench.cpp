/*
 * Times a scene with screen effects against the same scene without them, once as stepped frames
 * and once as painted pictures. Screen builds the camera and the cubes for all four runs, and the
 * template flag HasEffects alone tells the two sides of a row apart. StepFrames also opens a
 * shadow on its measured side. TakePictures leaves the shadow out and steps no frame in its loop,
 * so it paints the same resting scene each time.
 */
#include "engine/start/bare_driver.h"
#include "foundation/text/a10001.h"
#include "graphics/post/post_effect_handler.h"
#include "graphics/quality/shadow_manager.h"
#include "platform/core/display.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/scene/cube.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene.h"
#include "resource/shaders/shader_runtime.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr double FrameSeconds = 1 / 30.0;
constexpr int Rows = 25, Columns = 40;
constexpr int LitLayer = 9;

struct PostEffectShader final : IShaderLoader {
  // Any name gets a shader with the same look, so a lookup through this loader does not depend on
  // shader files.
  Ref<Shader> Find(std::string_view name) override {
    ShaderDescription description;
    description.look = "PostEffect";
    return Shader::Create(name, description);
  }
};

// A camera before 1,000 cubes that rest. Some of them stay lit when it gets dark.
class Screen {
 public:
  explicit Screen(bool hasEffects) {
    engine::BareDriver::Create();
    a10001::LoadLocal();
    // The loader is in place before InitAll, so that shaders looked up through ShaderRuntime from
    // there on come from it.
    ShaderRuntime::Instance().loader = std::make_unique<PostEffectShader>();
    for (int i = 0; i < Rows * Columns; ++i) {
      const Ref<SceneObject> cube = CreateCube("cube");
      // The cubes form a grid 30 units away: x runs from (0 - 20) * 1.5 = -30 to 28.5, and y from
      // -18 to 18. The counts must stay signed, or the left and lower half would wrap to huge
      // numbers.
      cube->GetTransform().SetPosition({static_cast<float>(i % Columns - Columns / 2) * 1.5f,
                                        static_cast<float>(i / Columns - Rows / 2) * 1.5f, 30});
      // This picks 100 cubes. As a row has 40 columns, they are columns 0, 10, 20 and 30 of each
      // row.
      if (i % 10 == 0) cube->SetLayer(LitLayer);
    }
    Camera& camera = *SceneObject::Create("eye")->Add<Camera>();
    PostEffectHandler effects;
    effects.InitAll(camera);
    Frame::Step(FrameSeconds);
    if (hasEffects) {
      effects.SetBloomEnabled(camera, true);
      effects.SetRadialBlurEnabled(camera, true);
      effects.SetScreenDarkLayers(camera, Layers::Bit(LitLayer));
      effects.PlayScreenDark(camera, 0.5f, 0.5f, 1e6f, {}, false);
    }
    // Both sides step this frame, which keeps the first one after the effects are switched on out
    // of the timing.
    Frame::Step(FrameSeconds);
  }

 private:
  const bench::World world;
};

template <bool HasEffects> void StepFrames(benchmark::State& state) {
  const Screen screen(HasEffects);
  if (HasEffects) {
    // All cubes bear this name, and as they are alike and at rest, it does not matter which of
    // them is found.
    ShadowManager::GetInstance().SetFollowingTarget(Scenes::Find("cube")->GetTransform());
    ShadowManager::GetInstance().OpenShadow();
  }
  for (auto _ : state) Frame::Step(FrameSeconds);
}

const bench::Row ScreenIdle({.name = "screen_idle",
                             .measured = StepFrames<true>,
                             .atMost = 1.2,
                             .baseline = StepFrames<false>,
                             .baselineText = "the same frame without bloom, blur, darkness and shadow"});

template <bool HasEffects> void TakePictures(benchmark::State& state) {
  const Screen screen(HasEffects);
  Pictures::Instance().areWanted = true;
  const Display& display = Display::Instance();
  for (auto _ : state)
    benchmark::DoNotOptimize(Paint(Pass::OfScreen(), display.width, display.height).all.data());
}

const bench::Row ScreenPicture({.name = "screen_picture",
                                .measured = TakePictures<true>,
                                .atMost = 3,
                                .baseline = TakePictures<false>,
                                .baselineText = "the same 1280 x 720 without bloom, blur and darkness"});
}  // namespace

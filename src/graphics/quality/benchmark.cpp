#include "graphics/quality/benchmark.h"

#include "foundation/text/a10001.h"
#include "foundation/text/number_text.h"
#include "graphics/quality/graphics_quality.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/core/engine_log.h"
#include "platform/core/waits.h"
#include "platform/render/point_light.h"
#include "platform/render/quality.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
constexpr int32_t HighestFrameRate = 60;

struct LightNames : foundation::Names<LightNames> {
  const std::string BenchmarkLight = Text(560);
};

struct End {
  Action<> call;
};

// Counts frames from its making on.
class FrameCounter {
 public:
  float GetRate() const {
    return static_cast<float>((Clock::FrameCount() - frames) / (Clock::RealTime() - time));
  }

 private:
  const int64_t frames = Clock::FrameCount();
  const double time = Clock::RealTime();
};
}  // namespace

Action<>& Benchmark::OnEnd() { return Singleton<End>().call; }

void Benchmark::OnCreated() {
  constexpr int32_t AllLights = 1000;
  pixelLightCount = std::exchange(Quality::Instance().pixelLightCount, AllLights);
  const Ref<Material> material = Material::Create(shader);
  renderer->SetSharedMaterial(material);
  HangUpLights();
  camera->target = RenderTexture::Create(1920, 1080);
  GetOwner().madeAssets.Add(material);
  GetOwner().madeAssets.Add(camera->target);
}

void Benchmark::HangUpLights() const {
  for (int z = -11; z <= 10; ++z) {
    for (int x = -11; x <= 10; ++x) {
      const Ref<SceneObject> light = SceneObject::Create(LightNames::Instance().BenchmarkLight);
      light->GetTransform().SetPosition({x + 0.5f, 0.2f, z + 0.5f});
      light->SetParent(GetOwner(), Keep::World);
      light->Add<PointLight>()->range = 1;
    }
  }
}

// Start-up waits for the end, so the measurement begins even if the surface could not be prepared.
void Benchmark::OnFirstFrame() { Start(Measure()); }

void Benchmark::OnDisabled() { Quality::Instance().pixelLightCount = pixelLightCount; }

Routine<> Benchmark::Measure() {
  const int frameRate = std::exchange(Display::Instance().targetFrameRate, HighestFrameRate);
  float fps = 0;
  do {
    wasPaused = false;
    co_await Seconds(1);
    const FrameCounter counter;
    co_await Seconds(1);
    fps = counter.GetRate();
  } while (wasPaused);
  EngineLog::Info(fmt::format("[Benchmark].Start fps avg {}", foundation::NumberText(fps)));
  RunLogged("[Benchmark].Start", [&] { GraphicsQuality::SetAutoQualityLevelByFps(fps); });
  Display::Instance().targetFrameRate = frameRate;
  OnEnd()();
}

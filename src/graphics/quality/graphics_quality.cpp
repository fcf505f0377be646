#include "graphics/quality/graphics_quality.h"

#include <fmt/core.h>

#include <algorithm>

#include "platform/core/display.h"
#include "platform/core/engine_log.h"
#include "platform/files/settings.h"

using namespace platform;

namespace {
using Level = GraphicsQuality::Quality;

constexpr std::string_view AutoLevelKey = "TLVKArtTech_AutoQualityLevel";
constexpr int32_t FirstHeight = 1080, LowestHeight = 640;  // pixels

struct Measured {
  Level level = Level::Unmeasured;
};

// The screen as it was before anybody changed its resolution.
struct NativeScreen {
  const int32_t width = Display::Instance().width;
  const int32_t height = Display::Instance().height;
};

Level LevelFor(float fps) {
  if (fps > 55) return Level::High;
  if (fps > 30) return Level::Medium;
  return fps > 20 ? Level::Low : Level::Lowest;
}
}  // namespace

void GraphicsQuality::Init() {
  const auto& [width, height] = Singleton<NativeScreen>();
  EngineLog::Info(fmt::format("[GraphicsQuality.Init] original screen res {} X {}", width, height));
  SetScreenResolution(FirstHeight);
  LoadAutoQualityLevel();
}

GraphicsQuality::Quality GraphicsQuality::AutoQualityLevel() { return Singleton<Measured>().level; }

void GraphicsQuality::SetAutoQualityLevelByFps(float fps) {
  Singleton<Measured>().level = LevelFor(fps);
  Settings::SetInt(AutoLevelKey, static_cast<int>(AutoQualityLevel()));
}

void GraphicsQuality::LoadAutoQualityLevel() {
  const int stored = Settings::GetInt(AutoLevelKey, static_cast<int>(Level::Unmeasured));
  Singleton<Measured>().level = static_cast<Level>(stored);
}

void GraphicsQuality::SetScreenResolution(int32_t expectedHeight) {
  if (expectedHeight < LowestHeight) {
    EngineLog::Error("[GraphicsQuality.SetScreenResolution] height must be greater than 640!");
    return;
  }
  const NativeScreen& native = Singleton<NativeScreen>();
  const int32_t height = std::min(expectedHeight, native.height);
  if (height == Display::Instance().height) return;
  const float aspect = static_cast<float>(native.width) / native.height;
  const int32_t width = height < native.height ? static_cast<int32_t>(height * aspect) : native.width;
  Display::Instance().SetResolution(width, height, true, 0);
  EngineLog::Info(fmt::format("[GraphicsQuality.SetScreenResolution] screen res has been changed to {} X {}",
                              width, height));
}

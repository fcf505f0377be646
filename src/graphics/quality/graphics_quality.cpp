#include "graphics/quality/graphics_quality.h"

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/files/settings.h"

using namespace platform;

namespace {
using Quality = GraphicsQuality::Quality;

constexpr std::string_view AutoLevelKey = "TLVKArtTech_AutoQualityLevel";

struct Levels {
  Quality automatic = Quality::Unmeasured;
};

Quality LevelFor(float fps) {
  if (fps > 55) return Quality::High;
  if (fps > 30) return Quality::Medium;
  return fps > 20 ? Quality::Low : Quality::Lowest;
}
}  // namespace

void GraphicsQuality::Init() {
  NotBuilt::Log("GraphicsQuality.SetScreenResolution");
  const int stored = Settings::GetInt(AutoLevelKey, static_cast<int>(Quality::Unmeasured));
  Singleton<Levels>().automatic = static_cast<Quality>(stored);
}

Quality GraphicsQuality::AutoQualityLevel() { return Singleton<Levels>().automatic; }

void GraphicsQuality::SetAutoQualityLevelByFps(float fps) {
  Singleton<Levels>().automatic = LevelFor(fps);
  Settings::SetInt(AutoLevelKey, static_cast<int>(AutoQualityLevel()));
}

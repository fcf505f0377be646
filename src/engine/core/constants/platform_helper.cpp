#include "engine/core/constants/platform_helper.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/singleton.h"

namespace {
PlatformMode ModeOf(platform::RuntimePlatform runtime) {
  if (runtime == platform::RuntimePlatform::WindowsEditor) return PlatformMode::EDITOR;
  return runtime == platform::RuntimePlatform::WindowsPlayer ? PlatformMode::PC : PlatformMode::MOBILE;
}

struct Present {
  PlatformMode mode = ModeOf(EnginePropUtils::Instance().Platform);
};
}  // namespace

PlatformMode PlatformHelper::GetPlatformMode() { return platform::Singleton<Present>().mode; }

void PlatformHelper::SetPlatformMode(PlatformMode mode) { platform::Singleton<Present>().mode = mode; }

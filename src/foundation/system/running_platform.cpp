/*
 * Compares the platform held in the engine properties with the one asked for, and gives each
 * platform value a fixed name for text output.
 */
#include "foundation/system/running_platform.h"

#include "foundation/system/engine_prop_utils.h"

namespace foundation {
bool IsOn(platform::RuntimePlatform platform) { return EnginePropUtils::Instance().Platform == platform; }
bool IsOnPhone() {
  using enum platform::RuntimePlatform;
  return IsOn(Android) || IsOn(IPhone);
}

std::string_view NameOf(platform::RuntimePlatform platform) {
  using enum platform::RuntimePlatform;
  switch (platform) {
    case MacEditor: return "MacEditor";
    case MacPlayer: return "MacPlayer";
    case WindowsPlayer: return "WindowsPlayer";
    case WindowsEditor: return "WindowsEditor";
    case IPhone: return "IPhone";
    case Android: return "Android";
  }
  // Reached by a value that matches no case above, so the caller still gets a text.
  return "unknown";
}
}  // namespace foundation

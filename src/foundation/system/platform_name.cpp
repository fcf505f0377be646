#include "foundation/system/platform_name.h"

std::string_view foundation::NameOf(platform::RuntimePlatform platform) {
  using enum platform::RuntimePlatform;
  switch (platform) {
    case MacEditor: return "MacEditor";
    case MacPlayer: return "MacPlayer";
    case WindowsPlayer: return "WindowsPlayer";
    case WindowsEditor: return "WindowsEditor";
    case IPhone: return "IPhone";
    case Android: return "Android";
  }
  return "unknown";
}

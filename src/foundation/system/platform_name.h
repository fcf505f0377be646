#pragma once

#include <string_view>

#include "platform/core/device.h"

namespace foundation {
// For log lines: "Android".
std::string_view NameOf(platform::RuntimePlatform platform);
}  // namespace foundation

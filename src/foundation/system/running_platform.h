#pragma once

#include <string_view>

#include "platform/core/device.h"

namespace foundation {
// Whether the client runs on that platform, or on any phone.
bool IsOn(platform::RuntimePlatform platform);
bool IsOnPhone();
// For log lines: "Android".
std::string_view NameOf(platform::RuntimePlatform platform);
}  // namespace foundation

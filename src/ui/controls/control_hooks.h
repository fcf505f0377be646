#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/hook.h"

namespace platform {
class Shader;
}

// What the controls ask of the rooms above. While one is unset, the layout stays as it is.
namespace ui {
using platform::WhenUnset;
using AssetHook = platform::Hook<platform::Ref<platform::Object>(std::string_view key)>;
using ShaderHook = platform::Hook<platform::Ref<platform::Shader>(std::string_view name)>;
using LanguageHook = platform::Hook<std::string(int32_t id)>;
using SoundHook = platform::Hook<void(int32_t soundId)>;
}  // namespace ui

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
using platform::Hook, platform::Ref;
inline constexpr auto Silent = platform::WhenUnset::StaySilent;
inline Hook<Ref<platform::Object>(std::string_view key)> FindAsset{"ui.FindAsset", Silent};
inline Hook<Ref<platform::Shader>(std::string_view name)> FindShader{"ui.FindShader", Silent};
inline Hook<std::string(int32_t id)> GetText{"ui.GetText", Silent};  // a row of the language table
inline Hook<void(int32_t soundId)> PlayClick{"ui.PlayClick", Silent};
}  // namespace ui

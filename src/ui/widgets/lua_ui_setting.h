#pragma once

#include <string_view>

#include "platform/core/not_built.h"
#include "platform/types/type.h"

// The widgets that scripts add by name.
struct LuaUISetting {
  static const platform::Type& GetLuaUIComponent(std::string_view /*componentType*/) {
    throw platform::NotBuilt("LuaUISetting.GetLuaUIComponent");
  }
};

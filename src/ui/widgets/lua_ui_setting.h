#pragma once

#include <string_view>

#include "platform/types/type.h"

// The widgets that scripts add by name.
struct LuaUISetting {
  // Logs an unknown name, and raises.
  static const platform::Type& GetLuaUIComponent(std::string_view componentType);
};

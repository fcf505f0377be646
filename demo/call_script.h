#pragma once

#include <string_view>

#include "lua/driver/lua_driver.h"

namespace demo {
// A function of the sample scripts.
template <class... Args> void CallScript(std::string_view function, const Args&... arguments) {
  LuaDriver::Instance()->CallFunction(function, arguments...);
}
}  // namespace demo

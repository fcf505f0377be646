#pragma once

#include "lua/driver/lua_driver.h"
#include "platform/core/engine_log.h"

// Calls a global function of the scripts, if they run. What fails there is logged, and the caller goes on.
template <class... Args> void TellScripts(std::string_view function, const Args&... arguments) {
  const platform::Ref<LuaDriver> scripts = LuaDriver::Instance();
  if (scripts) platform::RunLogged(function, [&] { scripts->CallFunction(function, arguments...); });
}

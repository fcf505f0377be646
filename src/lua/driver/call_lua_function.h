#pragma once

#include "platform/script/lua_function_ref.h"

// How every service answers a script: calls the function once and lets it go. One that is absent or released
// is passed over. A script's error is the caller's, and then the function is kept.
template <class... Arg> void CallLuaFunction(const platform::LuaFunctionRef& luafunc, const Arg&... obj) {
  if (!luafunc) return;
  luafunc.Call(obj...);
  luafunc.Release();
}

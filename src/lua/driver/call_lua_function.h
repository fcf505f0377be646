#pragma once

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/script/lua_function_ref.h"

// How every service answers a script: calls the function once and lets it go. One that is absent or released
// is passed over. A script's error is the caller's, and then the function is kept.
template <class... Arg> void CallLuaFunction(const platform::LuaFunctionRef& luafunc, const Arg&... obj) {
  if (!luafunc) return;
  luafunc.Call(obj...);
  luafunc.Release();
}

// For a function that waits in a field of `owner` until something has ended. The field is empty by the time
// of the call, so the function may put the next one there, or fail, which costs one line. It may also destroy
// the owner.
template <class Owner, class... Arg>
void CallLuaFunctionOnce(const Owner& owner, platform::LuaFunctionRef& field, const Arg&... obj) {
  if (!field) return;
  const platform::LuaFunctionRef luafunc = std::exchange(field, {});
  platform::RunLogged(owner.Describe(), [&] { CallLuaFunction(luafunc, obj...); });
}

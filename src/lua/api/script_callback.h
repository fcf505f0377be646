#pragma once

#include "lua/driver/call_lua_function.h"
#include "platform/core/delegate.h"

namespace lua_api {
// A script's function that waits for an answer. It serves as whatever action a service takes, is called by
// the first answer, and gets what that brings.
struct ScriptCallback {
  template <class... Args> operator platform::Action<Args...>() const {
    return platform::Action<Args...>::Unowned(
        [luafunc = luafunc](Args... answer) { CallLuaFunction(luafunc, answer...); });
  }

  platform::LuaFunctionRef luafunc;
};
}  // namespace lua_api

template <> struct platform::Conversion<lua_api::ScriptCallback> {
  using Callback = lua_api::ScriptCallback;
  static constexpr Shape shape{Shape::Kind::ScriptFunction};

  static std::optional<Callback> FromValue(const Value& value) {
    return value.IsNone() ? std::optional(Callback()) : std::nullopt;
  }
  static std::optional<Callback> Read(lua_State* lua, int index) {
    auto luafunc = Conversion<LuaFunctionRef>::Read(lua, index);
    return luafunc ? std::optional(Callback{*std::move(luafunc)}) : std::nullopt;
  }
};

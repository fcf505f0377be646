#pragma once

#include <exception>

struct lua_State;

namespace platform {
namespace detail {
[[gnu::cold]] void PushFailure(lua_State* lua, const std::exception& failure);
[[noreturn]] void RaisePushedFailure(lua_State* lua);
}  // namespace detail

// `Function` as Lua may call it: an exception becomes the Lua error "script:line: message".
//   lua_pushcfunction(lua, Guarded<Pack>);
template <int (*Function)(lua_State*)> int Guarded(lua_State* lua) {
  // No `catch (...)`: Lua's own errors unwind through here and must pass.
  try {
    return Function(lua);
  } catch (const std::exception& failure) {
    detail::PushFailure(lua, failure);
  }
  detail::RaisePushedFailure(lua);
}
}  // namespace platform

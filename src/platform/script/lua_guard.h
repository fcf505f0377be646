#pragma once

#include <exception>

struct lua_Debug;
struct lua_State;

namespace platform {
// The name of the chunks that this folder writes in Lua. An error's line never points into them.
inline constexpr const char* OwnChunk = "=platform";
// Whether the function is a script's: neither native nor of those chunks.
bool IsScript(const lua_Debug& function);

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

#pragma once

#include <lua.hpp>
#include <string_view>

namespace bench {
// A Lua state without the client, as a baseline. What the script returns lies on its stack, and the caller
// closes it.
inline lua_State* NewBareState(std::string_view script) {
  lua_State* lua = luaL_newstate();
  luaL_openlibs(lua);
  luaL_loadbuffer(lua, script.data(), script.size(), "bare");
  lua_call(lua, 0, 1);
  return lua;
}
}  // namespace bench

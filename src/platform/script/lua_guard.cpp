#include "platform/script/lua_guard.h"

#include <lua.hpp>

namespace platform::detail {
void PushFailure(lua_State* lua, const std::exception& failure) {
  lua_settop(lua, 0);  // the function may have failed because its stack was full
  lua_Debug frame;
  for (int level = 1; lua_getstack(lua, level, &frame); ++level) {
    lua_getinfo(lua, "Sl", &frame);
    if (frame.currentline > 0) {
      lua_pushfstring(lua, "%s:%d: %s", frame.short_src, frame.currentline, failure.what());
      return;
    }
  }
  lua_pushstring(lua, failure.what());
}

void RaisePushedFailure(lua_State* lua) {
  lua_error(lua);
  __builtin_unreachable();
}
}  // namespace platform::detail

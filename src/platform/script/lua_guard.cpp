#include "platform/script/lua_guard.h"

#include <lua.hpp>
#include <string>
#include <string_view>

#include "platform/script/lua_error.h"

namespace platform {
namespace {
std::string PlaceOfCaller(lua_State* lua) {
  lua_Debug frame;
  for (int level = 1; lua_getstack(lua, level, &frame); ++level) {
    lua_getinfo(lua, "Sl", &frame);
    if (IsScript(frame)) return fmt::format("{}:{}: ", frame.short_src, frame.currentline);
  }
  return std::string(LuaError::NoPlace);
}
}  // namespace

bool IsScript(const lua_Debug& function) {
  return function.linedefined >= 0 && function.source != std::string_view(OwnChunk);
}

// The error of a script further in has its place already, and keeps its traceback.
void detail::PushFailure(lua_State* lua, const std::exception& failure) {
  lua_settop(lua, 0);  // the function may have failed because its stack was full
  const auto* inner = dynamic_cast<const LuaError*>(&failure);
  const std::string calls = inner ? inner->GetStack().GetScriptCalls() : "";
  const std::string text = calls.empty()
                               ? PlaceOfCaller(lua) + failure.what()
                               : fmt::format("{}{}{}", failure.what(), LuaError::TracebackHead, calls);
  lua_pushlstring(lua, text.data(), text.size());
}

void detail::RaisePushedFailure(lua_State* lua) {
  lua_error(lua);
  __builtin_unreachable();
}
}  // namespace platform

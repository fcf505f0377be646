#include "platform/script/lua_text.h"

#include <fmt/core.h>

#include <algorithm>
#include <lua.hpp>

namespace platform {
namespace {
bool IsShortAndPlain(std::string_view text) {
  constexpr size_t MaxLength = 40;
  return text.size() <= MaxLength && std::ranges::all_of(text, [](char c) { return c >= ' ' && c <= '~'; });
}
}  // namespace

void PushText(lua_State* lua, std::string_view text) { lua_pushlstring(lua, text.data(), text.size()); }

std::optional<std::string_view> ToText(lua_State* lua, int index) {
  if (lua_type(lua, index) != LUA_TSTRING) return std::nullopt;
  size_t length;
  const char* text = lua_tolstring(lua, index, &length);
  return std::string_view(text, length);
}

std::string Describe(lua_State* lua, int index) {
  if (lua_type(lua, index) == LUA_TNUMBER) return fmt::format("{}", lua_tonumber(lua, index));
  const auto text = ToText(lua, index);
  return text && IsShortAndPlain(*text) ? fmt::format("'{}'", *text) : luaL_typename(lua, index);
}
}  // namespace platform

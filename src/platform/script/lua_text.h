#pragma once

#include <optional>
#include <string>
#include <string_view>

struct lua_State;

namespace platform {
void PushText(lua_State* lua, std::string_view text);
// Of a string only, never of a number. Valid as long as Lua holds the string.
std::optional<std::string_view> ToText(lua_State* lua, int index);

// For the end of an error's line: a number, a short plain text in quotes, or else the name of the type.
std::string Describe(lua_State* lua, int index);
}  // namespace platform

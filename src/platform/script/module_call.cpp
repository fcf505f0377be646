#include "platform/script/module_call.h"

#include <cmath>
#include <lua.hpp>

#include "platform/script/int64.h"
#include "platform/script/lua_stack.h"

namespace platform {
uint64_t ModuleCall::Integer(int index) const {
  const auto bits = ToIntegerBits(lua, index);
  if (!bits) Refuse(index, "an integer");
  return *bits;
}

size_t ModuleCall::WholeNumber(int index, size_t least, size_t most, std::string_view meaning) const {
  if (lua_type(lua, index) == LUA_TNUMBER) {
    const double number = lua_tonumber(lua, index);
    if (number >= least && number <= most && number == std::trunc(number)) return static_cast<size_t>(number);
  }
  Refuse(index, fmt::format("{} from {} to {}", meaning, least, most));
}

double ModuleCall::Number(int index) const {
  if (lua_isnumber(lua, index)) return lua_tonumber(lua, index);  // also a text that spells one
  double number = 0;
  if (!lua_stack::ReadNumber(lua, index, number)) Refuse(index, "a number");
  return number;
}

std::string_view ModuleCall::Text(int index) const {
  const auto text = lua_stack::ReadText(lua, index);
  if (!text) Refuse(index, "a string");
  return *text;
}

void ModuleCall::Refuse(int index, std::string_view expected) const {
  Fail("expected {}, got {}", expected, lua_stack::Quote(lua, index));
}
}  // namespace platform

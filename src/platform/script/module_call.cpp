#include "platform/script/module_call.h"

#include <cmath>
#include <lua.hpp>

#include "platform/script/int64.h"
#include "platform/script/lua_text.h"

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
  if (lua_isnumber(lua, index)) return lua_tonumber(lua, index);
  const auto value = ToInt64Value(lua, index);
  if (!value) Refuse(index, "a number");
  return value->isUnsigned ? static_cast<double>(value->bits)
                           : static_cast<double>(static_cast<int64_t>(value->bits));
}

std::string_view ModuleCall::Text(int index) const {
  const auto text = ToText(lua, index);
  if (!text) Refuse(index, "a string");
  return *text;
}

void ModuleCall::Refuse(int index, std::string_view expected) const {
  Fail("expected {}, got {}", expected, Describe(lua, index));
}
}  // namespace platform

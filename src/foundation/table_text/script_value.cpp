/*
 * Copies a script's value out of the Lua state into native values. Two functions call each other
 * while the script's table is on the stack: one walks the entries, the other converts the item on
 * top and goes one level deeper for a nested table. Entries are gathered in two sorted maps first,
 * so the result does not depend on the order of Lua's walk.
 */
#include "foundation/table_text/script_value.h"

#include <cmath>
#include <map>

#include "foundation/table_text/table_limits.h"
#include "platform/data/lua_table.h"
#include "platform/script/int64.h"
#include "platform/script/lua_stack.h"

namespace foundation {
namespace {
using namespace platform;

// False for NaN, which equals nothing, and for the infinities, which exceed the limit, so the cast
// to `int64_t` that follows a true answer is within range.
bool IsExactInteger(double number) {
  return number == std::trunc(number) && std::abs(number) <= MaxExactNumber;
}

Value WithoutFraction(const Value& value) {
  const auto* number = value.GetIf<double>();
  return number && IsExactInteger(*number) ? Value(static_cast<int64_t>(*number)) : value;
}

std::shared_ptr<LuaTable> ReadTable(lua_State* lua, int depth);

// What lies on top of the stack.
Value ReadItem(lua_State* lua, int depth) {
  if (const auto flag = lua_stack::ReadBool(lua, -1)) return int32_t{*flag};
  if (lua_stack::TableWalk(lua, -1)) return ReadTable(lua, depth);
  const Value value = lua_stack::ReadValue(lua, -1).value_or(Value());
  const auto* number = value.GetIf<double>();
  if (number && !std::isfinite(*number)) throw Error("a table with the number {} cannot be sent", *number);
  // A `LuaTable` that the script already holds is the one kind of object let through, and it goes
  // in as it is.
  const bool isShare = value.GetIf<std::shared_ptr<LuaTable>>();
  if (value.IsNone() || value.GetIf<LuaReference>() || (value.GetObject() && !isShare))
    throw Error("a table with a {} cannot be sent", lua_stack::Describe(lua, -1));
  return WithoutFraction(value);
}

std::shared_ptr<LuaTable> ReadTable(lua_State* lua, int depth) {
  // This also ends the walk of a table that holds itself, which would otherwise recurse forever.
  CheckTableDepth(depth);
  std::map<int64_t, Value> numbered;
  std::map<std::string, Value> named;
  for (lua_stack::TableWalk walk(lua, -1); walk.NextEntry();) {
    // During the walk the key lies at -2 and its value at -1, where `ReadItem` expects it.
    const Value key = lua_stack::ReadValue(lua, -2).value_or(Value());
    const auto* number = key.GetIf<double>();
    if (number && IsExactInteger(*number)) {
      numbered.emplace(static_cast<int64_t>(*number), ReadItem(lua, depth + 1));
    } else if (const auto* name = key.GetIf<std::string>(); name && !name->empty()) {
      named.emplace(*name, ReadItem(lua, depth + 1));
    } else {
      throw Error("a table with the key {} cannot be sent", lua_stack::Quote(lua, -2));
    }
  }
  const auto table = std::make_shared<LuaTable>();
  for (auto& [key, value] : numbered) table->Add(key, std::move(value));
  for (auto& [key, value] : named) table->Add(key, std::move(value));
  return table;
}
}  // namespace

Value FromScript(const Value& value) {
  const auto* reference = value.GetIf<LuaReference>();
  if (!reference) return WithoutFraction(value);
  const lua_stack::Visit visit(*reference);
  if (!visit) throw Error("the script's table is gone");
  if (!lua_stack::TableWalk(visit.lua, -1)) throw Error("a function cannot be sent");
  return ReadTable(visit.lua, 1);
}
}  // namespace foundation

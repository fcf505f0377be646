/*
 * Lets Lua scripts calculate with signed and unsigned 64-bit integers as one range. An operand
 * arrives as a number, a decimal text or a userdata, is widened to 128 bits, calculated there and
 * wrapped back to 64 bits plus a flag for the unsigned half. The result leaves as a plain number
 * while a double holds it exactly, and otherwise as a userdata. The metatable of that userdata
 * leads Lua's operators back into these functions, each behind a guard that turns an exception
 * into a Lua error.
 */
#include "platform/script/int64.h"

#include <fmt/format.h>

#include <functional>
#include <lua.hpp>
#include <new>
#include <string_view>

#include "platform/core/error.h"
#include "platform/data/parse_integer.h"
#include "platform/script/lua_guard.h"
#include "platform/script/lua_stack.h"

namespace platform {
namespace {
// Holds the signed and the unsigned range side by side.
using Exact = __int128;

constexpr const char* MetatableName = "platform.int64";

// The flag decides how the same bits count: all ones are 2^64 - 1 when unsigned and -1 when
// signed.
Exact ToExact(WideInteger value) {
  return value.isUnsigned ? Exact{value.bits} : Exact{static_cast<int64_t>(value.bits)};
}

// Beyond the range the low 64 bits stay, and count as signed.
WideInteger Wrap(Exact value) {
  // 2^63 is marked unsigned; 2^64 keeps only zero bits and becomes 0; -2^63 - 1 becomes 2^63 - 1.
  return {static_cast<uint64_t>(value), value > INT64_MAX && value <= UINT64_MAX};
}

std::optional<Exact> ToExact(lua_State* lua, int index) {
  if (lua_type(lua, index) == LUA_TNUMBER) {
    const double number = lua_tonumber(lua, index);
    // A positive number takes its bits as unsigned, or 2^63 would turn into -2^63.
    return ToExact({CutAndWrap(number), number > 0});
  }
  if (const auto text = lua_stack::ReadText(lua, index)) {
    if (text->starts_with('-')) return ParseInteger<int64_t>(*text);
    return ParseInteger<uint64_t>(*text);
  }
  if (const auto value = ToInt64Value(lua, index)) return ToExact(*value);
  return std::nullopt;
}

Exact Argument(lua_State* lua, int index) {
  if (const auto value = ToExact(lua, index)) return *value;
  throw Error("int64: expected an integer of 64 bits, got {}", lua_stack::Quote(lua, index));
}

// Cutting would make 0 of `value * 0.5`.
Exact Operand(lua_State* lua, int index) {
  const Exact value = Argument(lua, index);
  // 0.5 was read as 0, differs from it and raises, while 3.0 passes. NaN and 2^64 also read as 0
  // and raise.
  if (lua_type(lua, index) == LUA_TNUMBER && lua_tonumber(lua, index) != static_cast<double>(value)) {
    throw Error("int64: cannot calculate with {}", lua_stack::Quote(lua, index));
  }
  return value;
}

// Declared ahead because the metatable's functions push values that need the metatable themselves.
void PushMetatable(lua_State* lua);

void PushInt64Value(lua_State* lua, WideInteger value) {
  new (lua_newuserdata(lua, sizeof value)) WideInteger(value);
  PushMetatable(lua);
  lua_setmetatable(lua, -2);
}

void Push(lua_State* lua, WideInteger value) {
  const Exact exact = ToExact(value);
  // 2^53 still goes out as a number; 2^53 + 1 would be rounded to 2^53 by a double, so it becomes
  // a userdata.
  if (exact < -MaxExactNumber || exact > MaxExactNumber) return PushInt64Value(lua, value);
  lua_pushnumber(lua, static_cast<double>(static_cast<int64_t>(exact)));
}

Exact Add(Exact left, Exact right) { return left + right; }
Exact Subtract(Exact left, Exact right) { return left - right; }

// The product of two unsigned values can overflow even `Exact`.
Exact Multiply(Exact left, Exact right) {
  // Unsigned overflow is defined, and the low 64 bits that `Wrap` keeps stay right: (2^64 - 1)
  // squared wraps to 1.
  return static_cast<Exact>(static_cast<unsigned __int128>(left) * static_cast<unsigned __int128>(right));
}

Exact Divide(Exact left, Exact right) {
  if (right == 0) throw Error("int64: division by zero");
  // C++ cuts toward zero, so -7 / 2 gives -3 with a remainder; as the signs differ, one is taken
  // off to give -4. `Modulo` then gets -7 + 8 = 1.
  const bool wasRoundedUp = left % right != 0 && (left < 0) != (right < 0);
  return left / right - wasRoundedUp;
}

Exact Modulo(Exact left, Exact right) { return left - Divide(left, right) * right; }

template <Exact (*Operation)(Exact, Exact)> int Calculate(lua_State* lua) {
  Push(lua, Wrap(Operation(Operand(lua, 1), Operand(lua, 2))));
  return 1;
}

int Negate(lua_State* lua) {
  Push(lua, Wrap(-Operand(lua, 1)));
  return 1;
}

template <class Relation> int Compare(lua_State* lua) {
  lua_pushboolean(lua, Relation()(Operand(lua, 1), Operand(lua, 2)));
  return 1;
}

int ToString(lua_State* lua) {
  lua_stack::PushText(lua, fmt::to_string(Argument(lua, 1)));
  return 1;
}

int Concatenate(lua_State* lua) {
  for (const int index : {1, 2}) {
    if (const auto value = ToInt64Value(lua, index)) {
      lua_stack::PushText(lua, fmt::to_string(ToExact(*value)));
    } else if (lua_isstring(lua, index)) {
      lua_pushvalue(lua, index);
    } else {
      throw Error("int64: cannot concatenate {}", lua_stack::Quote(lua, index));
    }
  }
  // Both pieces are strings or numbers by now, so Lua joins them itself and does not call this
  // metamethod again.
  lua_concat(lua, 2);
  return 1;
}

int New(lua_State* lua) {
  // Skips `Push`, which would make a number of a small value. `Argument` also lets a fraction
  // through: 2.9 gives 2.
  PushInt64Value(lua, Wrap(Argument(lua, 1)));
  return 1;
}

constexpr luaL_Reg Metamethods[] = {
    {"__add", Guarded<Calculate<Add>>},
    {"__sub", Guarded<Calculate<Subtract>>},
    {"__mul", Guarded<Calculate<Multiply>>},
    {"__div", Guarded<Calculate<Divide>>},
    {"__mod", Guarded<Calculate<Modulo>>},
    {"__unm", Guarded<Negate>},
    {"__eq", Guarded<Compare<std::equal_to<>>>},
    {"__lt", Guarded<Compare<std::less<>>>},
    {"__le", Guarded<Compare<std::less_equal<>>>},
    {"__tostring", Guarded<ToString>},
    {"__concat", Guarded<Concatenate>},
    {},
};

void PushMetatable(lua_State* lua) {
  // Leaves the table on the stack whether it was just made or existed already, so the caller finds
  // one new value either way.
  if (!luaL_newmetatable(lua, MetatableName)) return;
  luaL_setfuncs(lua, Metamethods, 0);
  // Hidden, so that no script can change the arithmetic of all the others.
  lua_pushliteral(lua, "int64");
  lua_setfield(lua, -2, "__metatable");
}
}  // namespace

void OpenInt64(lua_State* lua) {
  constexpr luaL_Reg Functions[] = {{"new", Guarded<New>}, {}};
  luaL_newlib(lua, Functions);
  lua_setglobal(lua, "int64");
}

void PushInteger(lua_State* lua, int64_t value) { Push(lua, Wrap(value)); }
void PushInteger(lua_State* lua, uint64_t value) { Push(lua, Wrap(value)); }

std::optional<WideInteger> ToInt64Value(lua_State* lua, int index) {
  const void* value = luaL_testudata(lua, index, MetatableName);
  if (!value) return std::nullopt;
  return *static_cast<const WideInteger*>(value);
}

std::optional<uint64_t> ToIntegerBits(lua_State* lua, int index) {
  const auto value = ToExact(lua, index);
  if (!value) return std::nullopt;
  return static_cast<uint64_t>(*value);
}
}  // namespace platform

#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "platform/script/int64.h"

namespace foundation {
// Lua source, in single quotes and on one line, that yields exactly these bytes. Every text that goes into a
// chunk goes through here.
std::string LuaLiteral(std::string_view text);

// The chunk without the line feeds, carriage returns and tabs in its literals.
std::string WithoutBreaks(std::string_view chunk);

// A name that a table constructor can hold as it is: `name=`.
bool IsLuaName(std::string_view text);

// A numeral, and beyond 2^53 an `int64` value.
template <std::integral T> std::string LuaInteger(T number) {
  const bool isExact = std::cmp_greater_equal(number, -platform::MaxExactNumber) &&
                       std::cmp_less_equal(number, platform::MaxExactNumber);
  return isExact ? std::to_string(number) : "int64.new('" + std::to_string(number) + "')";
}

// Whether it may go into a chunk without quotes: a decimal or hexadecimal numeral, true, false, nil, or a
// name, which reads a global. None of these can call or calculate.
bool IsPlainLuaToken(std::string_view text);
}  // namespace foundation

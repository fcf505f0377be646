#pragma once

#include <string>
#include <string_view>

namespace foundation {
// Lua source, in single quotes and on one line, that yields exactly these bytes. Every text that goes into a
// chunk goes through here.
std::string LuaLiteral(std::string_view text);

// Whether it may go into a chunk without quotes: a decimal or hexadecimal numeral, true, false, nil, or a
// name, which reads a global. None of these can call or calculate.
bool IsPlainLuaToken(std::string_view text);
}  // namespace foundation

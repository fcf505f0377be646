/*
 * Turns bytes into Lua source and judges which bare words may stand in a chunk unquoted. The
 * numeral check takes pieces from the front of a view and accepts only if nothing is left over.
 * `WithoutBreaks` depends on the exact escapes that `LuaLiteral` writes, so a change to one needs
 * a change to the other.
 */
#include "foundation/table_text/lua_literal.h"

#include <fmt/core.h>

#include <algorithm>

#include "foundation/text/text_utils.h"

namespace foundation {
namespace {
constexpr unsigned char Delete = 127;
// Lua refuses the whole chunk for an exponent beyond 2^20.
constexpr size_t MaxExponentDigits = 6;
constexpr std::string_view ReservedWords[] = {"and",      "break",  "do",   "else",  "elseif", "end", "for",
                                              "function", "goto",   "if",   "in",    "local",  "not", "or",
                                              "repeat",   "return", "then", "until", "while"};

bool IsHexDigit(char c) { return IsDigit(c) || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F'); }
bool IsNameLetter(char c) {
  return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

// Each takes from the front of `rest`, and tells whether there was anything to take.
bool TakeOneOf(std::string_view& rest, std::string_view letters) {
  const bool isThere = !rest.empty() && letters.find(rest[0]) != letters.npos;
  // The bool counts as 0 or 1, so nothing is removed where nothing matched.
  rest.remove_prefix(isThere);
  return isThere;
}
bool TakeAll(std::string_view& rest, bool (*fits)(char)) {
  const auto count = std::ranges::find_if_not(rest, fits) - rest.begin();
  rest.remove_prefix(count);
  return count > 0;
}

// Narrower than what LuaJIT reads: "1LL" and "1i" would load its foreign function library.
bool IsNumeral(std::string_view rest) {
  TakeOneOf(rest, "-");
  if (rest.starts_with("0x") || rest.starts_with("0X")) {
    rest.remove_prefix(2);
    // 0xFF passes, while 0x has no digits and 0x1p4 leaves "p4" over.
    return TakeAll(rest, IsHexDigit) && rest.empty();
  }
  if (!TakeAll(rest, IsDigit)) return false;
  // A point needs digits on both sides, so "1." and ".5" are refused although Lua reads both.
  if (TakeOneOf(rest, ".") && !TakeAll(rest, IsDigit)) return false;
  if (TakeOneOf(rest, "eE")) {
    TakeOneOf(rest, "+-");
    // The sign is gone by now and does not count: 1e+308 has three digits and passes, 1e1000000
    // has seven and is refused.
    if (rest.size() > MaxExponentDigits || !TakeAll(rest, IsDigit)) return false;
  }
  return rest.empty();
}

// True also for `true`, `false` and `nil`, which are values.
bool IsWord(std::string_view text) {
  return !text.empty() && !IsDigit(text[0]) && std::ranges::all_of(text, IsNameLetter) &&
         std::ranges::count(ReservedWords, text) == 0;
}
}  // namespace

std::string LuaLiteral(std::string_view text) {
  std::string literal = "'";
  literal.reserve(text.size() + 2);
  // Unsigned, because where char is signed the bytes above 127 would be negative and be escaped as
  // control bytes.
  for (const unsigned char byte : text) {
    switch (byte) {
      case '\\': literal += "\\\\"; break;
      case '\'': literal += "\\'"; break;
      case '\n': literal += "\\n"; break;
      case '\r': literal += "\\r"; break;
      default:
        if (byte < ' ' || byte == Delete) {
          // Three digits every time, or a digit that follows in the text would be read as part of
          // the escape: byte 1 before "2" must give \0012, not \12.
          literal += fmt::format("\\{:03}", byte);
        } else {
          literal += static_cast<char>(byte);
        }
    }
  }
  literal += '\'';
  return literal;
}

std::string WithoutBreaks(std::string_view chunk) {
  constexpr std::string_view Breaks[] = {"\\n", "\\r", "\\009"};
  std::string cleaned;
  while (!chunk.empty()) {
    const size_t plain = std::min(chunk.find('\\'), chunk.size());
    cleaned += chunk.substr(0, plain);
    chunk.remove_prefix(plain);

    const auto isHere = [&](std::string_view escape) { return chunk.starts_with(escape); };
    const auto* const found = std::ranges::find_if(Breaks, isHere);
    const bool isBreak = found != std::end(Breaks);
    // Other escapes are copied as a pair. The second half of an escaped backslash thus cannot be
    // taken for the start of a break, and a backslash followed by the letter n survives.
    const std::string_view escape = isBreak ? *found : chunk.substr(0, 2);
    if (!isBreak) cleaned += escape;
    chunk.remove_prefix(escape.size());
  }
  return cleaned;
}

bool IsLuaName(std::string_view text) {
  return IsWord(text) && text != "true" && text != "false" && text != "nil";
}

bool IsPlainLuaToken(std::string_view text) { return IsNumeral(text) || IsWord(text); }
}  // namespace foundation

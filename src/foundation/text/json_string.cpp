#include "foundation/text/json_string.h"

#include <fmt/core.h>

#include <cstdint>

#include "platform/data/utf8.h"

namespace foundation {
namespace {
constexpr std::u32string_view Escaped = U"\"\\\b\t\n\f\r";
constexpr std::string_view EscapeLetters = "\"\\btnfr";

std::string Utf16Escapes(uint32_t point) {
  constexpr uint32_t FirstOfPairs = 0x10000;
  if (point < FirstOfPairs) return fmt::format("\\u{:04X}", point);
  point -= FirstOfPairs;
  return Utf16Escapes(0xD800 | point >> 10) + Utf16Escapes(0xDC00 | (point & 0x3FF));
}
}  // namespace

std::string JsonString(std::string_view text) {
  std::string json = "\"";
  while (!text.empty()) {
    const char32_t point = platform::TakeCodePoint(text).value_or(platform::ReplacementCharacter);
    if (const size_t place = Escaped.find(point); place != Escaped.npos) {
      json += {'\\', EscapeLetters[place]};
    } else if (point >= ' ' && point <= '~') {
      json += static_cast<char>(point);
    } else {
      json += Utf16Escapes(point);
    }
  }
  return json += '"';
}
}  // namespace foundation

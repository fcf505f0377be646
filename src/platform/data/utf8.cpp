/*
 * Checks, decodes and encodes UTF-8. `TakeCodePoint` does the decoding for `IsUtf8` and
 * `ToCharacters`, which call it until no bytes are left; it takes at least one byte each time, so
 * their loops end. `ToUtf8` copies valid bytes as they are, and sends others through code points
 * and back.
 */
#include "platform/data/utf8.h"

#include <algorithm>
#include <bit>
#include <cstdint>

namespace platform {
namespace {
// The least code point that takes so many bytes. A lesser one in as many bytes is an error, since it has a
// shorter form.
constexpr char32_t LeastOfSize[] = {0, 0, 0x80, 0x800, 0x10000};

// The gap from 0xD800 to 0xDFFF holds the surrogates of UTF-16.
bool IsCharacter(char32_t point) { return point < 0xD800 || (point > 0xDFFF && point <= 0x10FFFF); }
}  // namespace

std::optional<char32_t> TakeCodePoint(std::string_view& text) {
  const auto first = static_cast<uint8_t>(text.front());
  text.remove_prefix(1);
  const size_t size = std::countl_one(first);
  if (size == 0) return first;
  // One leading one bit marks a continuation byte, five or more no valid start; the last test
  // finds a character cut off by the end.
  if (size == 1 || size >= std::size(LeastOfSize) || size - 1 > text.size()) return std::nullopt;

  // The shift binds first: E4 B8 80 gives 4, then 0x138, then 0x4E00.
  char32_t point = first & 0x7F >> size;
  for (const char byte : text.substr(0, size - 1)) {
    if ((byte & 0xC0) != 0x80) return std::nullopt;
    point = point << 6 | (byte & 0x3F);
  }
  if (point < LeastOfSize[size] || !IsCharacter(point)) return std::nullopt;
  // Taken only on success, so that after a failure the following bytes are tried afresh.
  text.remove_prefix(size - 1);
  return point;
}

bool IsUtf8(std::string_view bytes) {
  // Most texts are ASCII, and done here.
  const auto beyondAscii = std::find_if(bytes.begin(), bytes.end(), [](char byte) { return byte & 0x80; });
  bytes.remove_prefix(beyondAscii - bytes.begin());
  while (!bytes.empty()) {
    if (!TakeCodePoint(bytes)) return false;
  }
  return true;
}

std::string ToUtf8(std::string_view bytes) {
  return IsUtf8(bytes) ? std::string(bytes) : ToUtf8(ToCharacters(bytes));
}

std::string ToUtf8(std::u32string_view characters) {
  std::string bytes;
  for (const char32_t character : characters) bytes += ToUtf8(character);
  return bytes;
}

std::u32string ToCharacters(std::string_view bytes) {
  std::u32string characters;
  while (!bytes.empty()) characters += TakeCodePoint(bytes).value_or(ReplacementCharacter);
  return characters;
}

std::string ToUtf8(char32_t point) {
  if (point < 0x80) return std::string(1, static_cast<char>(point));
  const size_t size = point < 0x800 ? 2 : point < 0x10000 ? 3 : 4;
  std::string bytes(size, 0);
  for (size_t place = size - 1; place > 0; --place, point >>= 6) {
    bytes[place] = static_cast<char>(0x80 | (point & 0x3F));
  }
  // For 0x4E00, 0xFF00 >> 3 ends in 0xE0, and the 4 left in `point` makes it 0xE4.
  bytes.front() = static_cast<char>(0xFF00 >> size | point);
  return bytes;
}
}  // namespace platform

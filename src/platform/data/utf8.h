#pragma once

#include <optional>
#include <string>
#include <string_view>

// For bytes from outside that are said to be a text.
namespace platform {
constexpr char32_t ReplacementCharacter = U'\uFFFD';

// Takes the first character off a text that is not empty. Where none begins, it takes one byte and gives
// none.
std::optional<char32_t> TakeCodePoint(std::string_view& text);
bool IsUtf8(std::string_view bytes);
// The same bytes, but U+FFFD for each that belongs to no character.
std::string ToUtf8(std::string_view bytes);
// The bytes of one character, and of several.
std::string ToUtf8(char32_t point);
std::string ToUtf8(std::u32string_view characters);
// The characters of a text, and U+FFFD for each byte that belongs to none.
std::u32string ToCharacters(std::string_view bytes);
}  // namespace platform

#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>

#include "platform/data/split.h"

// Small operations on UTF-8 texts. Positions count bytes, and the views that come back lie in the given text.
namespace foundation {
// White space is Unicode's, so the ideographic blank goes too.
std::string_view Trim(std::string_view text);
std::string_view TrimEnd(std::string_view text);

using platform::Split;

// Replaces from left to right, and never searches what it has put in. An empty `oldValue` changes nothing.
std::string ReplaceAll(std::string_view text, std::string_view oldValue, std::string_view newValue);

constexpr bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }
// For comparing without regard to case. It changes the letters A to Z alone.
constexpr char ToLower(char letter) {
  return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}
std::string LowerCased(std::string_view text);

size_t CountCharacters(std::string_view text);
// Empty for an empty text.
std::string_view FirstCharacter(std::string_view text);

// Bytes travel in a `std::string`, too. Where an operation has a form for each, this picks the one for bytes.
inline std::span<const std::byte> AsBytes(std::string_view text) { return std::as_bytes(std::span(text)); }
inline std::string_view AsText(std::span<const std::byte> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
}  // namespace foundation

namespace CommonUtils {
// Both give `input` as it is where `oldValue` does not occur.
std::string ReplaceFirst(std::string_view input, std::string_view oldValue, std::string_view newValue,
                         size_t startAt = 0);
std::string ReplaceLast(std::string_view input, std::string_view oldValue, std::string_view newValue);
}  // namespace CommonUtils

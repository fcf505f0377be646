#pragma once

#include <charconv>
#include <concepts>
#include <optional>
#include <string_view>

namespace platform {
// Decimal digits and nothing else, but for a "-" where `Integer` is signed. Nothing if it is out of range.
template <std::integral Integer> std::optional<Integer> ParseInteger(std::string_view text) {
  Integer number = 0;
  const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
  return error == std::errc() && end == text.end() ? std::optional(number) : std::nullopt;
}
}  // namespace platform

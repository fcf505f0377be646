#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

// Numbers as texts, the same on every device. Writing rounds halves away from zero.
namespace foundation {
// Up to 7 digits of a `float` and 15 of a `double`: "1.5", "0.0001", "1E-05", "1.234568E+07".
std::string NumberText(float number);
std::string NumberText(double number);

// A `plain` number text in a picture such as "0.00" or "#.#": a 0 always writes its digit, a # only one that
// matters. "NaN" and "Infinity" stay as they are. Raises for a picture with other letters.
std::string PictureText(std::string_view plain, std::string_view picture);
bool IsPicture(std::string_view text);

namespace detail {
template <class T> std::optional<T> ReadNumber(std::string_view text);
[[noreturn]] void RaiseNoNumber(std::string_view text, bool isInteger);
}  // namespace detail

// Integer and real texts may have a sign, and white space around them. A real text may also have a fraction,
// an exponent and "," between the digits before its point. Nothing for any other text, and for a number that
// `T` cannot hold.
template <std::floating_point T> std::optional<T> TryParseNumber(std::string_view text) {
  return detail::ReadNumber<T>(text);
}
template <std::integral T> std::optional<T> TryParseNumber(std::string_view text) {
  const auto wide = detail::ReadNumber<std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>(text);
  return wide && std::in_range<T>(*wide) ? std::optional(static_cast<T>(*wide)) : std::nullopt;
}

// As `TryParseNumber`, but raises where that gives nothing.
template <class T> T ParseNumber(std::string_view text) {
  const std::optional<T> number = TryParseNumber<T>(text);
  if (!number) detail::RaiseNoNumber(text, std::integral<T>);
  return *number;
}
}  // namespace foundation

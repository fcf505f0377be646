#pragma once

#include <concepts>
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace foundation {
// A text that may be absent, which is not the same as empty. Read as a plain text, both have no letters.
class NullableText {
 public:
  NullableText() = default;
  NullableText(std::nullptr_t) {}
  template <std::convertible_to<std::string_view> Text>
  NullableText(const Text& text) : text(std::string_view(text)) {}

  bool HasValue() const { return text.has_value(); }
  // True also for an absent text, which isn't `== ""`.
  bool IsEmpty() const { return !text || text->empty(); }
  operator std::string_view() const { return text ? std::string_view(*text) : std::string_view(); }
  bool operator==(const NullableText&) const = default;

 private:
  std::optional<std::string> text;
};
}  // namespace foundation

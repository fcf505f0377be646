#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace platform {
class Value;
struct Vector3;
}  // namespace platform

namespace foundation {
// One value on its way into a text. It copies no text and allocates nothing, so it must not outlive the call
// that it was made for.
class FormatArgument {
 public:
  template <std::convertible_to<std::string_view> Text>
  FormatArgument(const Text& text) : content(std::string_view(text)) {}
  template <std::integral T> FormatArgument(T number) : content(Widen(number)), byteCount(sizeof(T)) {}
  template <std::floating_point T> FormatArgument(T number) : content(number) {}
  template <class T>
  requires std::is_enum_v<T> FormatArgument(T member)
      : FormatArgument(static_cast<std::underlying_type_t<T>>(member)) {}
  template <class T>
  requires std::same_as<T, platform::Value> || std::same_as<T, platform::Vector3> FormatArgument(
      const T& value)
      : content(&value) {}

  // `picture` is what follows the colon of a placeholder. What is no number ignores it.
  std::string Text(std::string_view picture = {}) const;

 private:
  class Writer;

  template <class T> static auto Widen(T number) {
    if constexpr (std::same_as<T, bool> || std::same_as<T, char>) {
      return number;
    } else {
      return std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>{number};
    }
  }

  std::variant<std::string_view, bool, char, int64_t, uint64_t, float, double, const platform::Vector3*,
               const platform::Value*>
      content;
  uint8_t byteCount = 0;  // of an integer
};

// The plain form of a value: "True", "-2", "1.5", a text as it is, nothing for no value.
inline std::string ToText(const FormatArgument& value) { return value.Text(); }

// Fills the formats of the text tables, of config rows and of log lines. A placeholder is "{0}", with a width
// "{0,8}" or "{0,-8}", and with a picture "{0:X2}", "{0:x2}" or "{0:0.0#}"; "{{" and "}}" are braces. Raises
// for anything else, and for a missing argument.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);
template <class... Args> std::string Format(std::string_view format, const Args&... arguments) {
  return FormatList(format, std::initializer_list<FormatArgument>{arguments...});
}

// -1 if there is none. Raises for what is no format.
int HighestPlaceholder(std::string_view format);
}  // namespace foundation

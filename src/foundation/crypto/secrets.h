#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace foundation {
// Keys, salts and passwords. They stand in the built-in text "secrets", which is read at first use, in lines
// of "name = value". Any thread may ask. No value belongs in a log line or an error, not even a wrong one.
class Secrets {
 public:
  // Raises if there is no such secret, or if the built-in text is missing or damaged.
  static std::string Get(std::string_view name);
  // None if there is no such secret.
  static std::optional<std::string> Find(std::string_view name);

  // Takes this text in place of the built-in one, for tools and tests. Call it early: who has copied a value
  // keeps it. A damaged text raises and changes nothing.
  static void Use(std::string_view text);
};
}  // namespace foundation

#pragma once

#include <string_view>

namespace platform {
// Numbers that survive a restart, under keys of any text. Any thread may use them.
//
// Their file lies in the data folder and is read at the first use. If it is damaged, that is logged once and
// nothing is set. While it cannot be read at all, both operations raise a `FileError`.
class Settings {
 public:
  static int GetInt(std::string_view key, int fallback);
  // Written at once. If that fails it raises, and everything stays as it was.
  static void SetInt(std::string_view key, int value);
};
}  // namespace platform

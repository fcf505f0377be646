#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/files/file.h"

namespace foundation {
// A log file that keeps one day, and has a largest size. Failures raise a `FileError`.
class DayFile {
 public:
  // In bytes. Behind the text that reaches it only one line comes, which says so, whoever opens the file
  // again.
  static constexpr uint64_t FullSize = 100 << 20;

  // "folder/log_20261226.txt"
  static std::string PathOfToday(std::string_view folder, std::string_view prefix);

  // Goes on behind what is there. Folder and file are made if they are missing.
  explicit DayFile(std::string_view path);

  void Write(std::string_view lines);

 private:
  platform::File file;
  uint64_t size;
};
}  // namespace foundation

#pragma once

#include <optional>
#include <string_view>

#include "foundation/log/day_file.h"

// A log file of its own, beside those of the loggers: written at once, by whoever calls. It keeps its day,
// and once closed it stays so.
class MsgLogManager {
 public:
  // Opens today's file in that folder of the runtime folder, such as "/log2". If that fails, it is logged,
  // and the texts go nowhere.
  explicit MsgLogManager(std::string_view folderName);

  // Raises a `FileError` for a text that cannot be written.
  void Log(std::string_view text);
  void Release() { file.reset(); }

 private:
  std::optional<foundation::DayFile> file;
};

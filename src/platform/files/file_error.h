#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "platform/core/error.h"

namespace platform {
// What is done, and to what.
struct FileOperation {
  // "rename /data/a to /data/b", always one line.
  std::string Text() const;

  std::string_view verb;
  std::string_view path;
  std::string_view newPath = {};  // of a rename
};

// "cannot write /data/a: Disk full"
class FileError : public Error {
 public:
  // `code` is a value of errno.
  FileError(const FileOperation& operation, int code);

  // The words after the colon. Pick a dialog's message by these alone: a path may hold any word or number.
  std::string Reason() const;

 private:
  int code;
};

// What a dialog's message is picked by, whatever has failed: the reason of a file error, else the whole text.
std::string ReasonOf(const std::exception& error);
}  // namespace platform

#include "platform/files/file_error.h"

#include <algorithm>
#include <cerrno>
#include <system_error>

namespace platform {
namespace {
std::string WordsFor(int code) {
  switch (code) {
    case ENOSPC:
    case EDQUOT: return "Disk full";
    case EBUSY:
    case ETXTBSY:
    case EWOULDBLOCK: return "Sharing violation on path";
    default: return std::generic_category().message(code);
  }
}
}  // namespace

std::string FileOperation::Text() const {
  std::string text = fmt::format("{} {}{}{}", verb, path, newPath.empty() ? "" : " to ", newPath);
  const auto isControl = [](unsigned char letter) { return letter < ' '; };
  std::ranges::replace_if(text, isControl, '?');
  return text;
}

FileError::FileError(const FileOperation& operation, int code)
    : Error("cannot {}: {}", operation.Text(), WordsFor(code)), code(code) {}

std::string FileError::Reason() const { return WordsFor(code); }

std::string ReasonOf(const std::exception& error) {
  const auto* ofFile = dynamic_cast<const FileError*>(&error);
  return ofFile ? ofFile->Reason() : error.what();
}
}  // namespace platform

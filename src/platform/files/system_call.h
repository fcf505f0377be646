#pragma once

#include <cerrno>
#include <string>
#include <string_view>

#include "platform/files/file_error.h"
#include "platform/files/file_gate.h"

// How the sources of this folder call the system. Each `call` gives a negative number for a failure.
namespace platform::detail {
// The system would take a zero byte for the end of the path, and so work on another file.
inline std::string SystemPath(std::string_view path) {
  if (path.find('\0') != path.npos) throw FileError({"use the path", path}, EINVAL);
  return std::string(path);
}

template <class Call> auto Uninterrupted(Call call) {
  auto result = call();
  while (result < 0 && errno == EINTR) result = call();
  return result;
}

template <class Call> auto Checked(const FileOperation& operation, Call call) {
  const auto result = Uninterrupted(call);
  if (const int code = errno; result < 0) throw FileError(operation, code);
  return result;
}

// A path that leads to nothing is no failure here: the result is then negative.
template <class Call> int CheckedUnlessMissing(const FileOperation& operation, Call call) {
  const int result = Uninterrupted(call);
  if (const int code = errno; result < 0 && code != ENOENT && code != ENOTDIR)
    throw FileError(operation, code);
  return result;
}

template <class Call> auto Change(const FileOperation& change, Call call) {
  FileGate::Pass(change);
  return Checked(change, call);
}
}  // namespace platform::detail

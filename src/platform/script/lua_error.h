#pragma once

#include <string>
#include <string_view>

#include "platform/core/error.h"

namespace platform {
// A script failed, or an exception came through it. The message names script and line; the stack begins with
// the script's calls.
class LuaError : public Error {
 public:
  static constexpr std::string_view TracebackHead = "\nstack traceback:\n";
  // Stands for script and line where a tail call has left no frame that could tell them.
  static constexpr std::string_view NoPlace = "?: ";

  // The message, which a traceback may follow.
  explicit LuaError(std::string_view text) : Error(std::string(text.substr(0, text.rfind(TracebackHead)))) {
    if (const size_t end = text.rfind(TracebackHead); end != text.npos)
      stack.SetScriptCalls(std::string(text.substr(end + TracebackHead.size())));
  }
};
}  // namespace platform

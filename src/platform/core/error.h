#pragma once

#include <fmt/core.h>

#include <stdexcept>
#include <string>
#include <utility>

#include "platform/core/stack_trace.h"

namespace platform {
// The base of our exceptions. Its message is one line that says what was being done and to what.
//   throw Error("{} has no child {}", name, index);
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message) : std::runtime_error(message) {}

  template <class First, class... Rest>
  Error(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest)
      : Error(fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...)) {}

  // The stack where the error was thrown.
  const StackTrace& GetStack() const { return stack; }

 protected:
  StackTrace stack = StackTrace::Capture();
};
}  // namespace platform

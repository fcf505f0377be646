#pragma once

#include <concepts>
#include <exception>
#include <source_location>
#include <string>
#include <string_view>

namespace foundation {
// The first argument of a log operation: a plain message or, where arguments follow, their format (see
// text/format.h). Any text converts, and so tells who logs it.
struct LogText {
  template <std::convertible_to<std::string_view> Text>
  LogText(const Text& text, bool isShowStack = true,
          std::source_location place = std::source_location::current())
      : text(text), isShowStack(isShowStack), place(place) {}

  std::string_view text;
  bool isShowStack;  // the caller before a line up to WARNING, the whole stack behind a graver one
  std::source_location place;
  bool isOnceAMinute = false;
};

//   LoggerHelper::Error(WithoutStack("{0} is missing"), name);
inline LogText WithoutStack(std::string_view text) { return {text, false}; }

// For what is tried again and again: the same message passes once a minute.
//   LoggerHelper::Error(OnceAMinute("there is no list: {0}"), reason);
inline LogText OnceAMinute(std::string_view text,
                           std::source_location place = std::source_location::current()) {
  LogText line(text, true, place);
  line.isOnceAMinute = true;
  return line;
}

// For log lines: its message, directly followed by the stack of the innermost exception that is nested in it.
std::string Describe(const std::exception& error);
std::string InnermostStack(const std::exception& error);
}  // namespace foundation

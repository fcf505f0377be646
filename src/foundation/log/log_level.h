#pragma once

#include <cstdint>

// A level, or a set of them.
enum class LogLevel : int32_t {
  NONE = 0,
  DEBUG = 1,
  INFO = 2,
  WARNING = 4,
  ERROR = 8,
  EXCEPT = 16,
  CRITICAL = 32
};
using LoggerLevel = LogLevel;

constexpr LogLevel operator|(LogLevel a, LogLevel b) {
  return static_cast<LogLevel>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

struct LogLevelExtensions {
  static constexpr LogLevel All{63};

  // Every level of `value` is in `flag`.
  static constexpr bool HasValue(LogLevel flag, LogLevel value) { return (flag | value) == flag; }
};

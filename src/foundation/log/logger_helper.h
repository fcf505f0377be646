#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/log/logger.h"

namespace foundation {
// Names the debug lines of one subject, so that they can be watched alone.
struct DebugChannel {
  std::string_view name;
};
}  // namespace foundation

// The game's log, in "log_yyyyMMdd.txt". Its lines are echoed to the engine log, and it keeps all that is
// written there. Its first use fixes folder and switches: the text table and the cfg must stand by then.
//   LoggerHelper::Warning("Parse failure: {0}, {1}", key, value);
//   LoggerHelper::Error(WithoutStack(text));
//   LoggerHelper::Debug(DebugChannel("net"), "sent {0} bytes", size);
// `Info`, `Warning`, `Error`, `Except` and `Release` are those of `LogOperations`.
class LoggerHelper : public foundation::LogOperations<LoggerHelper> {
 public:
  using LogText = foundation::LogText;

  // For `CurrentLogLevels`, the listener and the last lines.
  static foundation::Logger& Instance();

  template <class... Args> static void Debug(LogText text, const Args&... arguments) {
    Instance().Debug(std::nullopt, text, {arguments...});
  }
  template <class... Args>
  static void Debug(foundation::DebugChannel channel, LogText text, const Args&... arguments) {
    Instance().Debug(channel.name, text, {arguments...});
  }
  template <class... Args> static void Critical(LogText text, const Args&... arguments) {
    Instance().Say(LogLevel::CRITICAL, text, {arguments...});
  }

  static void SetDebugFilterStr(std::string_view channel) { Instance().SetDebugFilterStr(channel); }
  static void SetRegEx(std::string_view expression) { Instance().SetRegEx(expression); }

  static const LogWriter& GetLogWriter() { return Instance().writer; }
  // Returns when all lines so far, the driver's too, are written and echoed. It makes no logger.
  static void WriteWaiting();
  static void UploadLogFile() {}

  // "1h1min1s1ms", without the parts that are 0. Up to a second: "1000ms".
  static std::string formatTime(int32_t millSecondTime);
};

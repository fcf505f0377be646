#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <deque>
#include <initializer_list>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/log/log_level.h"
#include "foundation/log/log_text.h"
#include "foundation/log/log_writer.h"
#include "foundation/text/format.h"
#include "platform/core/delegate.h"
#include "platform/core/engine_log.h"
#include "platform/data/regex.h"

namespace foundation {
// What stands behind `LoggerHelper` and `DriverLogger`: gates, tags, filter and listener, then the writer.
// Any thread may use it, also from inside its listener. Logging never raises.
class Logger {
 public:
  using Arguments = std::initializer_list<FormatArgument>;
  using LogDelegate = platform::Action<std::string_view>;

  explicit Logger(const LogWriter::Options& options) : writer(options) {}

  // Behind a closed gate nothing is built. A debug line without a channel gets a running number.
  void Say(LogLevel level, const LogText& text, Arguments arguments);
  void Debug(std::optional<std::string_view> channel, const LogText& text, Arguments arguments);
  void Except(const std::exception& error, LogWriter::Source message);
  // A line of the engine log, which is not echoed there again.
  void ProcessExceptionReport(std::string_view message, const platform::StackTrace& stack,
                              platform::LogKind kind);

  // While one is set, the debug lines of this channel are the only ones.
  void SetDebugFilterStr(std::string_view channel);
  // Lines up to WARNING pass only if their tagged text matches. An empty or bad expression lets all pass.
  void SetRegEx(std::string_view expression);
  // The listener hears each tagged text once, on the thread that logs it, but not what it logs itself. One
  // with a target hears the lines of other threads in the next frame.
  void SetLogDelegate(LogDelegate listener);
  // The last 50 lines that were logged while `saveLastLogs` was on, the oldest first.
  std::vector<std::string> GetLastLogs() const;

  const LogWriter writer;
  std::atomic<LogLevel> CurrentLogLevels = LogLevelExtensions::All;
  std::atomic<bool> saveLastLogs = false;

 private:
  bool IsOn(LogLevel level) const { return LogLevelExtensions::HasValue(CurrentLogLevels, level); }
  bool IsOnChannel(std::optional<std::string_view> channel) const;
  bool PassesFilter(std::string_view tagged) const;
  bool IsNews(const std::string& message);
  void Log(const std::string& tagged, LogLevel level, bool writeEditorLog, LogWriter::Source source);
  void KeepAndTell(const std::string& tagged);

  std::atomic<uint64_t> index = 0;

  mutable std::mutex mutex;  // of all below
  std::string debugChannel;
  std::optional<platform::Regex> filter;
  LogDelegate logDelegate;
  std::deque<std::string> lastLogs;
  std::map<std::string, std::chrono::microseconds> toldOnceAMinute;  // when, on the running clock
  std::chrono::microseconds toldCleaned{0};                          // when the old ones went last
};

// The operations that both loggers have. `Facade::Instance()` gives the `Logger`.
template <class Facade> class LogOperations {
 public:
  template <class... Args> static void Info(LogText text, const Args&... arguments) {
    Facade::Instance().Say(LogLevel::INFO, text, {arguments...});
  }
  template <class... Args> static void Warning(LogText text, const Args&... arguments) {
    Facade::Instance().Say(LogLevel::WARNING, text, {arguments...});
  }
  template <class... Args> static void Error(LogText text, const Args&... arguments) {
    Facade::Instance().Say(LogLevel::ERROR, text, {arguments...});
  }
  static void Except(const std::exception& error, LogWriter::Source message = {}) {
    Facade::Instance().Except(error, message);
  }

  // Ends the file. All else goes on.
  static void Release() { Facade::Instance().writer.Release(); }
};
}  // namespace foundation

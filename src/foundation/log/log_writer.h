#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/log/log_level.h"
#include "foundation/log/white_list.h"
#include "platform/core/hook.h"

namespace foundation {
class LogFile;
struct LineOrigin;
}  // namespace foundation

// Keeps one folder's file of the day on which it was made. Lines reach it in order: on the iPhone inside the
// call, elsewhere on a pool thread. Failures go to the engine log, never to the caller. Any thread may write.
class LogWriter {
 public:
  // The message as its caller gave it, without time, tag or stack.
  using Source = std::optional<std::string_view>;

  // The error upload hears every line here, on the thread that logs it. Hooks have no lock, and echoes come
  // back on pool threads: set these before the first line.
  using Offer = platform::Hook<void(std::string_view line, Source source, LogLevel level)>;
  static inline Offer OfferGameLine{"LogWriter.OfferGameLine", platform::WhenUnset::StaySilent};
  static inline Offer OfferDriverLine{"LogWriter.OfferDriverLine", platform::WhenUnset::StaySilent};

  struct Options {
    // `folder`, such as "/log", lies in the runtime folder, which the text table names.
    static Options OfGame(std::string_view folder);
    static Options OfDriver();

    std::string folder;
    std::string_view filePrefix;
    bool obeysSwitches;  // `IsRunInMemory`, and the cfg value "date" as it is when the writer is made
    bool trimsFolder;
    const Offer& offer;
  };

  explicit LogWriter(const Options& options);

  // Empty if the switches keep it from writing.
  const std::string& LogPath() const { return logPath; }
  const std::string& LogFilePath() const { return logFilePath; }

  // `writeEditorLog` echoes the line to the engine log.
  void WriteLog(std::string_view msg, LogLevel level, bool writeEditorLog, Source srcMsg = {}) const;
  void WriteLog(std::string_view msg, Source srcMsg = {}) const {
    WriteLog(msg, LogLevel::DEBUG, false, srcMsg);
  }

  // Whether a line with that origin only echoes one that was written here.
  bool Repeats(const foundation::LineOrigin& origin) const;

  // Returns when the lines that wait are written and echoed.
  void WriteWaiting() const;
  // As `WriteWaiting`, and then closes the file. Later lines are still echoed and offered.
  void Release() const;

  void UploadTodayLog() const {}

  // The messages that the error upload leaves out, each as its caller gave it.
  mutable foundation::WhiteList UploadPreciseWhiteList;

 private:
  bool IsSwitchedOff() const;

  const bool obeysSwitches;
  const Offer& offer;
  std::string logPath;
  std::string logFilePath;
  std::shared_ptr<foundation::LogFile> file;  // null if it was switched off from the start
};

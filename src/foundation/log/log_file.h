#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "platform/core/engine_log.h"
#include "platform/files/file.h"

namespace foundation {
// The last stretch of a log line: into the file, then as an echo to the engine log. Both may come back here,
// as a line of the logger that listens there. Any thread may call; pool jobs share it.
class LogFile : public std::enable_shared_from_this<LogFile> {
 public:
  struct Line {
    std::string text;
    std::optional<platform::LogKind> echo;
    // It stems from a failed write. Should it fail too, nobody is told, or a full disk would never rest.
    bool isReport = IsReporting();
  };

  // Without a file there is only the echo.
  explicit LogFile(std::optional<platform::File> file) : file(std::move(file)) {}

  void WriteNow(const Line& line);
  // On a pool thread, in the order of these calls.
  void WriteSoon(Line line);
  // On this thread. Afterwards no line is under way, unless the caller is itself inside an echo.
  void WriteWaiting();

  // Behind the lines that wait.
  void Close();

 private:
  static bool IsReporting();

  // Gives the failure.
  std::optional<std::string> Append(const std::string& text);

  std::mutex fileMutex;
  std::optional<platform::File> file;

  std::mutex queueMutex;
  std::deque<Line> waiting;
  bool isAnnounced = false;  // somebody will write what waits
  std::thread::id writer;    // the one thread that is doing so
  std::condition_variable writerLeft;
};
}  // namespace foundation

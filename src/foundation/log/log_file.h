#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "foundation/log/day_file.h"
#include "foundation/log/line_origin.h"
#include "platform/core/engine_log.h"

namespace foundation {
// The last stretch of a log line: into the file, then as an echo to the engine log. Either step may log a
// line of its own, which comes back here through the logger that listens there. Any thread may call; pool
// jobs share the file.
class LogFile : public std::enable_shared_from_this<LogFile> {
 public:
  struct Line {
    std::string text;
    std::optional<platform::LogKind> echo;
    LineOrigin origin = LineOrigin::Present();
  };

  // Without a file there is only the echo.
  explicit LogFile(std::optional<DayFile> file) : file(std::move(file)) {}

  void WriteNow(const Line& line);
  // On a pool thread, in the order of these calls.
  void WriteSoon(Line line);
  // Returns when the lines so far are written, with those that they cause. It does not wait for the pool.
  void WriteWaiting();

  // Behind the lines that wait.
  void Close();

 private:
  using Lock = std::unique_lock<std::mutex>;

  void WriteUntilIdle();
  void WriteAllQueued(Lock& lock);

  // Gives the failure.
  std::optional<std::string> Append(const std::string& text);

  std::mutex fileMutex;
  std::optional<DayFile> file;

  std::mutex queueMutex;
  std::deque<Line> waiting;
  uint64_t queuedCount = 0;
  uint64_t writtenCount = 0;
  bool hasPoolJob = false;
  std::thread::id writer;  // the one thread that has a waiting line in hand
  std::condition_variable writerLeft;
};
}  // namespace foundation

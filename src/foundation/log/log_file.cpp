#include "foundation/log/log_file.h"

#include <utility>

#include "platform/core/pool.h"
#include "platform/files/file_error.h"

namespace foundation {
namespace {
using platform::EngineLog;

// A line, its echo, the report of a failure or a line of the listener, and the echo of that.
constexpr int LongestChain = 4;

// The writer's own stack would tell nothing.
void Tell(platform::LogKind kind, std::string_view text, LineOrigin origin) {
  const LineOrigin::Scope scope(origin);
  EngineLog::Write(kind, text, platform::StackTrace());
}
}  // namespace

void LogFile::WriteNow(const Line& line) {
  const std::optional<std::string> failure = Append(line.text);
  if (line.echo) {
    LineOrigin origin = line.origin;
    origin.echoedBy = this;
    Tell(*line.echo, line.text, origin);
  }
  if (!failure || line.origin.isOfFailedWrite) return;
  Tell(platform::LogKind::Error, *failure,
       {.isOfFailedWrite = true, .isOfListener = line.origin.isOfListener});
}

void LogFile::WriteSoon(Line line) {
  Lock lock(queueMutex);
  waiting.push_back(std::move(line));
  ++queuedCount;
  if (std::exchange(hasPoolJob, true)) return;
  lock.unlock();
  platform::Pool::Run([self = shared_from_this()] { self->WriteUntilIdle(); });
}

// Not until none is left: another thread may log without end.
void LogFile::WriteWaiting() {
  Lock lock(queueMutex);
  for (int link = 0; link < LongestChain; ++link) WriteAllQueued(lock);
}

void LogFile::Close() {
  WriteWaiting();
  const std::lock_guard lock(fileMutex);
  file.reset();
}

void LogFile::WriteUntilIdle() {
  Lock lock(queueMutex);
  while (!waiting.empty()) WriteAllQueued(lock);
  hasPoolJob = false;
}

void LogFile::WriteAllQueued(Lock& lock) {
  const std::thread::id nobody, self = std::this_thread::get_id();
  for (const uint64_t goal = queuedCount;;) {
    writerLeft.wait(lock, [&] { return writtenCount >= goal || writer == nobody || writer == self; });
    if (writtenCount >= goal || waiting.empty()) return;  // the latter inside an echo

    const std::thread::id before = std::exchange(writer, self);
    const Line line = std::move(waiting.front());
    waiting.pop_front();
    lock.unlock();
    WriteNow(line);
    lock.lock();
    ++writtenCount;
    writer = before;
    writerLeft.notify_all();
  }
}

std::optional<std::string> LogFile::Append(const std::string& text) try {
  const std::lock_guard lock(fileMutex);
  if (file) file->Write(text + '\n');
  return std::nullopt;
} catch (const platform::FileError& error) {
  return error.what();
}
}  // namespace foundation

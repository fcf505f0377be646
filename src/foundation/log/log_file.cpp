#include "foundation/log/log_file.h"

#include <utility>

#include "platform/core/pool.h"
#include "platform/files/file_error.h"

namespace foundation {
namespace {
using platform::EngineLog;

thread_local bool isReporting = false;

// The writer's own stack would tell nothing.
void Tell(platform::LogKind kind, std::string_view text, bool isReport) {
  const bool wasReporting = std::exchange(isReporting, isReport);
  EngineLog::Write(kind, text, platform::StackTrace());
  isReporting = wasReporting;
}
}  // namespace

void LogFile::WriteNow(const Line& line) {
  const std::optional<std::string> failure = Append(line.text);
  if (line.echo) Tell(*line.echo, line.text, line.isReport);
  if (failure && !line.isReport) Tell(platform::LogKind::Error, *failure, true);
}

void LogFile::WriteSoon(Line line) {
  std::unique_lock lock(queueMutex);
  waiting.push_back(std::move(line));
  if (std::exchange(isAnnounced, true)) return;
  lock.unlock();
  platform::Pool::Run([self = shared_from_this()] { self->WriteWaiting(); });
}

void LogFile::WriteWaiting() {
  const std::thread::id nobody, self = std::this_thread::get_id();
  std::unique_lock lock(queueMutex);
  writerLeft.wait(lock, [&] { return writer == nobody || writer == self; });

  const std::thread::id before = std::exchange(writer, self);
  while (!waiting.empty()) {
    const Line line = std::move(waiting.front());
    waiting.pop_front();
    lock.unlock();
    WriteNow(line);
    lock.lock();
  }
  isAnnounced = false;
  writer = before;
  writerLeft.notify_all();
}

void LogFile::Close() {
  WriteWaiting();
  const std::lock_guard lock(fileMutex);
  file.reset();
}

bool LogFile::IsReporting() { return isReporting; }

std::optional<std::string> LogFile::Append(const std::string& text) try {
  const std::lock_guard lock(fileMutex);
  if (file) file->Write(text + '\n');
  return std::nullopt;
} catch (const platform::FileError& error) {
  return error.what();
}
}  // namespace foundation

#include "foundation/upload/error_queue.h"

#include <fmt/core.h>

#include <deque>
#include <mutex>
#include <optional>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/log/time_stamp.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/running_platform.h"
#include "foundation/time/timer_heap.h"
#include "foundation/upload/log_uploader.h"
#include "platform/core/mailbox.h"

namespace foundation {
namespace {
using namespace platform;

constexpr size_t MostWaiting = 21;

struct ErrorLine {
  WallClock::Local loggedAt;
  std::string text;

  std::string MakeReport() const {
    const EnginePropUtils& engine = EnginePropUtils::Instance();
    return fmt::format("{:->54}\nlogtime：[{}]\nplatform：{} deviceinfo：device={}{}\n", "",
                       TimeStamp(loggedAt, ' '), NameOf(engine.Platform), engine.DeviceModel, text);
  }
};

// Nothing is logged under the lock of the queue: the line would come back here.
class ErrorQueue {
 public:
  static ErrorQueue& Instance() { return Singleton<ErrorQueue>(); }

  void Add(std::string_view line) {
    std::unique_lock lock(mutex);
    if (waiting.size() == MostWaiting) return;
    waiting.push_back({WallClock::LocalNow(), std::string(line)});
    const bool isFirst = !std::exchange(isSending, true);
    lock.unlock();
    if (isFirst) SendNextAfter(0);
  }

 private:
  static void SendNextAfter(uint32_t milliseconds) {
    TimerHeap::AddTimer(milliseconds, 0, Action<>::Of<&SendNext>());
  }

  static void SendNext() {
    const std::optional<ErrorLine> line = Instance().Take();
    if (!line) return;
    LogUploader& uploader = LogUploader::GetInstance();
    uploader.UploadBug(line->MakeReport());
    SendNextAfter(uploader.UploadLogTimeGap);
  }

  std::optional<ErrorLine> Take() {
    const std::lock_guard lock(mutex);
    isSending = !waiting.empty();
    if (!isSending) return std::nullopt;
    std::optional<ErrorLine> oldest = std::move(waiting.front());
    waiting.pop_front();
    return oldest;
  }

  std::mutex mutex;
  std::deque<ErrorLine> waiting;
  bool isSending = false;
};

bool IsError(LogLevel level) { return level >= LogLevel::ERROR; }

void OfferGameLine(std::string_view line, LogWriter::Source source, LogLevel level) {
  if (!IsError(level)) return;
  if (source && LoggerHelper::GetLogWriter().UploadPreciseWhiteList.Contains(*source)) return;
  if (LogUploader::GetInstance().IsOnWhiteList(line)) return;
  ErrorQueue::Instance().Add(line);
}

void OfferDriverLine(std::string_view line, LogWriter::Source /*source*/, LogLevel level) {
  if (!IsError(level)) return;
  Post([error = ErrorLine{WallClock::LocalNow(), std::string(line)}] {
    LogUploader::GetInstance().UploadBug(error.MakeReport());
  });
}
}  // namespace

void UploadLoggedErrors() {
  LogWriter::OfferGameLine.Set<&OfferGameLine>();
  LogWriter::OfferDriverLine.Set<&OfferDriverLine>();
}
}  // namespace foundation

#include "foundation/upload/log_uploader.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

using namespace platform;

LogUploader& LogUploader::GetInstance() { return Singleton<LogUploader>(); }

uint64_t LogUploader::GetTimestamp() {
  return std::chrono::floor<std::chrono::seconds>(WallClock::UtcNow()).time_since_epoch().count();
}

void LogUploader::UploadBug(std::string_view message) const {
  if (!NeedUploadLog || UploadLogUrl.empty() || !DriverInstance) return;
  const auto isInMessage = [&](const std::string& text) { return message.find(text) != message.npos; };
  if (std::ranges::none_of(WhiteList, isInMessage)) NotBuilt::Log("LogUploader.DoUploadBug");
}

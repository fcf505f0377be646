#include "foundation/log/logger_helper.h"

#include <utility>

#include "foundation/log/driver_logger.h"
#include "platform/core/singleton.h"

using namespace platform;

namespace {
void HearEngine(std::string_view text, const StackTrace& stack, LogKind kind) {
  LoggerHelper::Instance().ProcessExceptionReport(text, stack, kind);
}

struct GameLog {
  GameLog() { EngineLog::AddListener(EngineLog::Listener::Of<&HearEngine>()); }
  ~GameLog() { EngineLog::RemoveListener(EngineLog::Listener::Of<&HearEngine>()); }

  foundation::Logger logger{LogWriter::Options::OfGame("/log")};
};
}  // namespace

foundation::Logger& LoggerHelper::Instance() { return Singleton<GameLog>().logger; }

// The driver's echoes become lines of the game's, so they go first.
void LoggerHelper::WriteWaiting() {
  DriverLogger::WriteWaiting();
  if (const GameLog* log = SingletonIfMade<GameLog>()) log->logger.writer.WriteWaiting();
}

std::string LoggerHelper::formatTime(int32_t millSecondTime) {
  if (millSecondTime <= 1000) return fmt::format("{}ms", millSecondTime);

  constexpr std::pair<int32_t, std::string_view> Units[] = {
      {3'600'000, "h"}, {60'000, "min"}, {1000, "s"}, {1, "ms"}};
  std::string text;
  for (const auto& [length, unit] : Units) {
    if (millSecondTime >= length) text += fmt::format("{}{}", millSecondTime / length, unit);
    millSecondTime %= length;
  }
  return text;
}

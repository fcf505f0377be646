#include "foundation/log/logger.h"

#include "foundation/log/line_origin.h"
#include "foundation/log/time_stamp.h"
#include "foundation/text/packing.h"
#include "platform/core/clock.h"
#include "platform/core/mailbox.h"

namespace foundation {
namespace {
using namespace platform;
using std::chrono_literals::operator""min;

constexpr size_t MaxLastLogs = 50;

std::string_view NameOf(LogLevel level) {
  switch (level) {
    case LogLevel::INFO: return "INFO";
    case LogLevel::WARNING: return "WARNING";
    case LogLevel::ERROR: return "ERROR";
    case LogLevel::EXCEPT: return "EXCEPT";
    case LogLevel::CRITICAL: return "CRITICAL";
    default: return "DEBUG";
  }
}

LogLevel LevelOf(LogKind kind) {
  switch (kind) {
    case LogKind::Warning: return LogLevel::WARNING;
    case LogKind::Error: return LogLevel::ERROR;
    case LogKind::Exception: return LogLevel::EXCEPT;
    default: return LogLevel::DEBUG;
  }
}

// A slip in a format must not cost the line, nor end what its caller was doing.
std::string MessageOf(const LogText& text, Logger::Arguments arguments) try {
  if (arguments.size() == 0) return std::string(text.text);
  if (HighestPlaceholder(text.text) < 0) throw Error("\"{}\" has no place for its arguments", text.text);
  return FormatList(text.text, arguments);
} catch (const Error& error) {
  return fmt::format("{}: {}", error.what(), CommonUtils::PackList(arguments));
}

std::string GetStackInfo(const LogText& text) {
  if (!text.isShowStack) return {};
  const auto [className, method] = CallerName(text.place);
  return fmt::format("{}{}{}(): ", className, className.empty() ? "" : ".", method);
}

std::string GetStacksInfo(const LogText& text) {
  return text.isShowStack ? StackTrace::Capture().TextFrom(text.place) : std::string();
}

std::string Tagged(LogLevel level, const LogText& text, std::string_view message) {
  if (level <= LogLevel::WARNING)
    return fmt::format(" [{}]: {}{}", NameOf(level), GetStackInfo(text), message);
  return fmt::format(" [{}]: {}\n{}", NameOf(level), message, GetStacksInfo(text));
}

void Tell(const Logger::LogDelegate& listener, std::string_view tagged, LineOrigin origin) try {
  origin.isOfListener = true;
  const LineOrigin::Scope scope(origin);
  listener(tagged);
} catch (...) {
  EngineLog::ListenerFailed(listener.Name());
}
}  // namespace

void Logger::Say(LogLevel level, const LogText& text, Arguments arguments) {
  if (!IsOn(level)) return;
  const std::string message = MessageOf(text, arguments);
  if (text.isOnceAMinute && !IsNews(message)) return;
  Log(Tagged(level, text, message), level, true, message);
}

void Logger::Debug(std::optional<std::string_view> channel, const LogText& text, Arguments arguments) {
  if (!IsOn(LogLevel::DEBUG) || !IsOnChannel(channel)) return;
  const std::string message = MessageOf(text, arguments);
  const std::string number = channel ? "" : fmt::format(" Index = {}", index++);
  Log(Tagged(LogLevel::DEBUG, text, message) + number, LogLevel::DEBUG, true, message);
}

void Logger::Except(const std::exception& error, LogWriter::Source message) {
  if (!IsOn(LogLevel::EXCEPT)) return;
  Log(fmt::format(" [EXCEPT]: {}{}{}", message.value_or(""), message ? "\n" : "", Describe(error)),
      LogLevel::EXCEPT, true, message);
}

void Logger::ProcessExceptionReport(std::string_view message, const StackTrace& stack, LogKind kind) {
  const LogLevel level = LevelOf(kind);
  if (IsOn(level))
    Log(fmt::format(" [SYS_{}]: {}\n{}", NameOf(level), message, stack.Text()), level, false, message);
}

void Logger::SetDebugFilterStr(std::string_view channel) {
  const std::lock_guard lock(mutex);
  debugChannel = channel;
}

void Logger::SetRegEx(std::string_view expression) {
  std::optional<Regex> compiled;
  try {
    if (!expression.empty()) compiled.emplace(expression);
  } catch (const Error& error) {
    Say(LogLevel::ERROR, "the log has no filter: {0}", {error.what()});
  }
  const std::lock_guard lock(mutex);
  filter = std::move(compiled);
}

void Logger::SetLogDelegate(LogDelegate listener) {
  const std::lock_guard lock(mutex);
  std::swap(logDelegate, listener);  // the old one goes outside the lock
}

std::vector<std::string> Logger::GetLastLogs() const {
  const std::lock_guard lock(mutex);
  return {lastLogs.begin(), lastLogs.end()};
}

bool Logger::IsOnChannel(std::optional<std::string_view> channel) const {
  const std::lock_guard lock(mutex);
  return debugChannel.empty() || channel == debugChannel;
}

bool Logger::PassesFilter(std::string_view tagged) const try {
  std::unique_lock lock(mutex);
  const std::optional<Regex> present = filter;
  lock.unlock();
  return !present || present->IsMatch(tagged);
} catch (const Error&) {
  return true;  // the search was given up
}

bool Logger::IsNews(const std::string& message) {
  const std::chrono::microseconds now = RunningClock::Now();
  const auto isOld = [now](std::chrono::microseconds time) { return now - time >= 1min; };
  const std::lock_guard lock(mutex);
  if (isOld(toldCleaned)) {  // not each time, or thousands of different lines would take minutes
    std::erase_if(toldOnceAMinute, [&](const auto& told) { return isOld(told.second); });
    toldCleaned = now;
  }
  const auto [told, isNew] = toldOnceAMinute.emplace(message, now);
  if (!isNew && !isOld(told->second)) return false;
  told->second = now;
  return true;
}

void Logger::Log(const std::string& tagged, LogLevel level, bool writeEditorLog, LogWriter::Source source) {
  if (level <= LogLevel::WARNING && !PassesFilter(tagged)) return;
  KeepAndTell(tagged);
  writer.WriteLog(TimeStamp(WallClock::LocalNow()) + tagged, level, writeEditorLog, source);
}

void Logger::KeepAndTell(const std::string& tagged) {
  std::unique_lock lock(mutex);
  if (saveLastLogs) lastLogs.push_back(tagged);
  if (lastLogs.size() > MaxLastLogs) lastLogs.pop_front();
  const LogDelegate listener = logDelegate;
  lock.unlock();

  const LineOrigin origin = LineOrigin::Present();
  if (origin.isOfListener || writer.Repeats(origin)) return;
  if (listener.HasTarget() && !IsMainThread()) {
    Post([=] { Tell(listener, tagged, origin); });
  } else {
    Tell(listener, tagged, origin);
  }
}
}  // namespace foundation

#include "platform/core/engine_log.h"

#include <cstdio>
#include <mutex>
#include <vector>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct LogState {
  std::mutex mutex;
  std::vector<EngineLog::Listener> listeners;
  bool enabled = true;
};

std::vector<EngineLog::Listener> PresentListeners() {
  LogState& log = Singleton<LogState>();
  const std::lock_guard lock(log.mutex);
  return log.enabled ? log.listeners : std::vector<EngineLog::Listener>();
}
}  // namespace

void EngineLog::AddListener(Listener listener) {
  if (listener.HasTarget()) throw platform::Error("{} has a target and cannot hear the log", listener.Name());
  LogState& log = Singleton<LogState>();
  const std::lock_guard lock(log.mutex);
  log.listeners.push_back(std::move(listener));
}

void EngineLog::RemoveListener(const Listener& listener) {
  LogState& log = Singleton<LogState>();
  const std::lock_guard lock(log.mutex);
  std::erase(log.listeners, listener);
}

void EngineLog::SetEnabled(bool on) {
  LogState& log = Singleton<LogState>();
  const std::lock_guard lock(log.mutex);
  log.enabled = on;
}

void EngineLog::Write(LogKind kind, std::string_view text, const StackTrace& stack) {
  for (const Listener& listener : PresentListeners()) {
    try {
      listener(text, stack, kind);
    } catch (...) {
      ListenerFailed(listener.Name());
    }
  }
}

void EngineLog::ListenerFailed(std::string_view listener) {
  std::string reason = "an exception of unknown kind";
  try {
    throw;
  } catch (const std::exception& error) {
    reason = error.what();
  } catch (...) {
  }
  std::fputs(fmt::format("{} failed on a log line: {}\n", listener, reason).c_str(), stderr);
}

void EngineLog::CurrentException(std::string_view place) {
  try {
    throw;
  } catch (const platform::Error& error) {
    Write(LogKind::Exception, fmt::format("{}: {}", place, error.what()), error.GetStack());
  } catch (const std::exception& error) {
    Write(LogKind::Exception, fmt::format("{}: {}", place, error.what()));
  } catch (...) {
    Write(LogKind::Exception, fmt::format("{}: an exception of unknown kind", place));
  }
}
}  // namespace platform

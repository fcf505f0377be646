#pragma once

#include <concepts>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/core/stack_trace.h"

namespace platform {
enum class LogKind { Info, Warning, Error, Exception, Assertion };

// The log of the platform itself. It keeps and prints nothing: the game's logger and the program listen to
// it. Any thread may use it.
class EngineLog {
 public:
  using Listener = Delegate<void(std::string_view text, const StackTrace& stack, LogKind kind)>;

  // Listeners hear each line at once, on the thread that writes it. So they cannot have a target.
  static void AddListener(Listener listener);
  static void RemoveListener(const Listener& listener);
  static void SetEnabled(bool on);

  static void Info(std::string_view text) { Write(LogKind::Info, text); }
  static void Warning(std::string_view text) { Write(LogKind::Warning, text); }
  static void Error(std::string_view text) { Write(LogKind::Error, text); }
  static void Write(LogKind kind, std::string_view text, const StackTrace& stack = StackTrace::Capture());

  // Inside a `catch`: writes "`place`: message", with the stack of the throw.
  static void CurrentException(std::string_view place);
  // Inside the `catch` around one who hears a log. Logged, the failure would reach him and fail again, so it
  // goes to the console.
  static void ListenerFailed(std::string_view listener);
};

// An exception that leaves `call` is logged and ends nothing else. `place` is a text, or a function that
// makes one when it is needed.
template <class Place, class Call> void RunLogged(const Place& place, Call&& call) {
  try {
    call();
  } catch (...) {
    if constexpr (std::invocable<Place>) {
      EngineLog::CurrentException(place());
    } else {
      EngineLog::CurrentException(place);
    }
  }
}
}  // namespace platform

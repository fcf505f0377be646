#pragma once

#include <array>
#include <source_location>
#include <string>
#include <string_view>
#include <typeinfo>

namespace platform {
// The calls that led to a place. Capturing takes addresses only; the names are found when the text is read.
class StackTrace {
 public:
  static StackTrace Capture();
  // Spares the first text a wait of 0.2 s for the program's symbols. Any thread may read them.
  static void ReadSymbols() { Capture().Text(); }

  // The calls of a script, which stand above the native ones.
  const std::string& GetScriptCalls() const { return scriptCalls; }
  void SetScriptCalls(std::string text) { scriptCalls = std::move(text); }

  // One call a line, the innermost first.
  std::string Text() const;
  // The text without the calls inside the one at `place`.
  std::string TextFrom(const std::source_location& place) const;

 private:
  std::array<void*, 32> addresses{};
  int depth = 0;
  std::string scriptCalls;
};

struct Caller {
  std::string_view className;  // without its namespace; empty for a function in no class or namespace
  std::string_view method;
};
// A lambda counts as the function that it stands in.
Caller CallerName(const std::source_location& place = std::source_location::current());

// The name of a class as it is written in the code, for log lines.
std::string ClassName(const std::type_info& type);
}  // namespace platform

#pragma once

#include <utility>

namespace foundation {
// Logging causes logging. A line carries these marks from its cause to all that it causes in turn, on
// whatever thread, so that each such chain ends.
struct LineOrigin {
  class Scope;

  // The marks of a line that this thread logs now.
  static LineOrigin Present() { return present; }

  bool isOfFailedWrite = false;    // should it fail too, nobody is told, or a full disk would never rest
  bool isOfListener = false;       // the listener does not hear it
  const void* echoedBy = nullptr;  // the log file that repeats its line on the engine log

 private:
  static thread_local LineOrigin present;
};

inline thread_local LineOrigin LineOrigin::present;

class LineOrigin::Scope {
 public:
  explicit Scope(LineOrigin origin) : before(std::exchange(present, origin)) {}
  ~Scope() { present = before; }
  Scope(const Scope&) = delete;

 private:
  const LineOrigin before;
};
}  // namespace foundation

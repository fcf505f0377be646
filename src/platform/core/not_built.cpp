/*
 * Keeps two lists of names: those for which a NotBuilt was constructed and those passed to Log, so
 * one name can stand in both. Log also warns, but only when the name is new to its list. Both
 * lists live in one singleton, and each has its own mutex, so any thread may add or ask.
 */
#include "platform/core/not_built.h"

#include <algorithm>
#include <mutex>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
namespace {
class Names {
 public:
  // False if it was there already.
  bool Add(std::string_view name) {
    const std::lock_guard lock(mutex);
    if (std::ranges::find(names, name) != names.end()) return false;
    names.emplace_back(name);
    return true;
  }
  // Copies under the lock, so the caller can walk the result while other threads add names.
  std::vector<std::string> All() {
    const std::lock_guard lock(mutex);
    return names;
  }

 private:
  std::mutex mutex;
  std::vector<std::string> names;
};

struct Met {
  Names raised;
  Names logged;
};

std::string Line(std::string_view name) { return fmt::format("not built yet: {}", name); }
}  // namespace

NotBuilt::NotBuilt(std::string_view name) : Error(Line(name)), name(name) {
  Singleton<Met>().raised.Add(name);
}

void NotBuilt::Log(std::string_view name) {
  // Add looks up and records under one lock, so of two threads with the same new name just one
  // warns.
  if (Singleton<Met>().logged.Add(name)) EngineLog::Warning(Line(name));
}

std::vector<std::string> NotBuilt::Raised() { return Singleton<Met>().raised.All(); }
std::vector<std::string> NotBuilt::Logged() { return Singleton<Met>().logged.All(); }
}  // namespace platform

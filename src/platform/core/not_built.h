#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/error.h"

namespace platform {
// What a service answers that does not exist yet. It never answers as if it had worked.
//   throw NotBuilt("ObjectPool.Initialize");
class NotBuilt : public Error {
 public:
  explicit NotBuilt(std::string_view name);
  const std::string& GetName() const { return name; }

  // For a sequence that must go on: warns "not built yet: name" in the engine log, once for each name.
  static void Log(std::string_view name);

  // The names that were raised, and those that were logged, in the order in which they first came.
  static std::vector<std::string> Raised();
  static std::vector<std::string> Logged();

 private:
  std::string name;
};
}  // namespace platform

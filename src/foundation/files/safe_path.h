#pragma once

#include <string>
#include <string_view>

namespace foundation {
// The way from a name that came from outside to a path: what comes back lies in `folder`, which may end in a
// '/'. In the name a backslash counts as '/'.
class SafePath {
 public:
  // Raises for a name that is empty or absolute, or holds a ".." step or a zero byte.
  static std::string Join(std::string_view folder, std::string_view name);
  // As `Join`, but raises also for all that is no plain name of a file.
  static std::string JoinName(std::string_view folder, std::string_view name);
};
}  // namespace foundation

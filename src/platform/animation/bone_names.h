#pragma once

#include <cstdint>
#include <string_view>

namespace platform {
// Clips find their bones by name. Each name has a number, so that nobody compares texts in a frame.
class BoneNames {
 public:
  static constexpr int32_t Unknown = -1;

  // Always the same for a name, until the end of the world.
  static int32_t NumberOf(std::string_view name);
  // `Unknown` if nobody has asked for the number of that name.
  static int32_t Find(std::string_view name);
};
}  // namespace platform

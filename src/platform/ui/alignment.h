#pragma once

#include "platform/math/vector.h"

namespace platform {
// Where something lies in more room than it needs.
enum class Alignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// The shares of the free room that lie to the left of it, and above it.
constexpr Vector2 GetRoomBefore(Alignment alignment) {
  const int place = static_cast<int>(alignment);
  return {static_cast<float>(place % 3) / 2, static_cast<float>(place / 3) / 2};
}
}  // namespace platform

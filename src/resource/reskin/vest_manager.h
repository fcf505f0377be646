#pragma once

#include <string_view>

#include "platform/core/not_built.h"
#include "platform/math/vector.h"

// How a build under another name differs from the game's own.
struct VestManager {
  static VestManager& GetInstance() { throw platform::NotBuilt("VestManager.GetInstance"); }

  // The factor by which characters of that type of entity are larger. So far every build is the game's own.
  static platform::Vector3 GetScale(std::string_view /*entityType*/) { return platform::Vector3::One; }
};

#pragma once

#include "platform/core/not_built.h"

// The settings of a reskinned build.
struct VestManager {
  static VestManager& GetInstance() { throw platform::NotBuilt("VestManager.GetInstance"); }
};

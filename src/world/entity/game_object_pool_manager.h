#pragma once

#include "platform/core/not_built.h"

// The scene objects that wait for their next use.
struct GameObjectPoolManager {
  static void Clear() { throw platform::NotBuilt("GameObjectPoolManager.Clear"); }
};

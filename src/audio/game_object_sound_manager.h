#pragma once

#include "platform/core/not_built.h"

// The sounds of objects.
struct GameObjectSoundManager {
  static void ClearPool() { throw platform::NotBuilt("GameObjectSoundManager.ClearPool"); }
};

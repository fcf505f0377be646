#pragma once

#include "platform/core/singleton.h"

// What the player has chosen to show.
struct PlayerSettingManager {
  static PlayerSettingManager& GetInstance() { return platform::Singleton<PlayerSettingManager>(); }

  // Pieces of his own that others do not see.
  bool hideMyManteau = false, hideMyGuard = false, hideMyWing = false;
};

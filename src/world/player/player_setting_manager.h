#pragma once

#include <cstdint>

#include "platform/core/singleton.h"

// What the player has chosen to show.
struct PlayerSettingManager {
  static PlayerSettingManager& GetInstance() { return platform::Singleton<PlayerSettingManager>(); }

  int32_t curQualityLevel = 0;  // the lowest

  // Pieces of his own that others do not see.
  bool hideMyManteau = false, hideMyGuard = false, hideMyWing = false;
};

#pragma once

#include <cstdint>

#include "platform/core/not_built.h"

// The sounds of the interface.
struct SoundManager {
  // Gives the play's id, or 0 if it plays nothing.
  static uint32_t PlaySound(int32_t /*soundID*/, bool /*loop*/) {
    throw platform::NotBuilt("SoundManager.PlaySound");
  }
};

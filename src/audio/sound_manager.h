#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// The sounds of the interface, and spoken words.
struct SoundManager {
  static SoundManager& GetInstance() { return platform::Singleton<SoundManager>(); }

  // Gives the play's id, or 0 if it plays nothing.
  static uint32_t PlaySound(int32_t /*soundID*/, bool /*loop*/) {
    throw platform::NotBuilt("SoundManager.PlaySound");
  }
  // False if there is no such play.
  bool StopSound(uint32_t /*playId*/) { throw platform::NotBuilt("SoundManager.StopSound"); }
  void ResetAllSound() { throw platform::NotBuilt("SoundManager.ResetAllSound"); }
};

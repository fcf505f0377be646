#pragma once

#include "platform/core/singleton.h"

// How loud the player wants things, from 0 to 1.
struct AudioState {
  static AudioState& Instance() { return platform::Singleton<AudioState>(); }

  float bgMusicVolume = 1;
  float uiVolume = 1;
  float speechVolume = 1;
  float battleVolume = 1;
};

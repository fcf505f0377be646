#pragma once

#include "platform/core/not_built.h"

// Where the music comes from.
struct BgMusicAudioSource {
  static void SetAudioSourceActive(bool /*active*/) {
    throw platform::NotBuilt("BgMusicAudioSource.SetAudioSourceActive");
  }
};

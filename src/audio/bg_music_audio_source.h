#pragma once

#include "platform/core/not_built.h"

// The audio source of the music.
struct BgMusicAudioSource {
  static void SetAudioSourceActive(bool /*active*/) {
    throw platform::NotBuilt("BgMusicAudioSource.SetAudioSourceActive");
  }
};

#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// The music.
struct BgMusicManager {
  static BgMusicManager& GetInstance() { return platform::Singleton<BgMusicManager>(); }

  // By its row in the table of music. 0 is none: with `fadeOut` what plays fades away.
  void PlayBgMusic(int32_t /*musicID*/, bool /*fadeOut*/, bool /*fadeIn*/) {
    throw platform::NotBuilt("BgMusicManager.PlayBgMusic");
  }
  void StopAllBgMusic() { throw platform::NotBuilt("BgMusicManager.StopAllBgMusic"); }
  // The player's own level, from 0 to 1.
  void SetMusicVolume(float /*level*/) { throw platform::NotBuilt("BgMusicManager.SetMusicVolume"); }
};

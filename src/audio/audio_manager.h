#pragma once

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

namespace platform {
class SceneObject;
}

// Manages the listener, through which the player hears the world.
struct AudioManager {
  static AudioManager& Instance() { return platform::Singleton<AudioManager>(); }

  static void SetRootGameObject(platform::SceneObject& /*root*/) {
    throw platform::NotBuilt("AudioManager.SetRootGameObject");
  }
  // Switches the manager's own listener, which serves while the player has no model.
  static void SetAudioListener(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListener");
  }
  static void SetAudioListenerEx(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListenerEx");
  }
  // Silences all sounds, and the music, too, if that is included, until they are reset.
  static void TempCloseVolume(bool /*includeBGMusic*/) {
    throw platform::NotBuilt("AudioManager.TempCloseVolume");
  }
  static void ResetTempVolume(bool /*includeBGMusic*/) {
    throw platform::NotBuilt("AudioManager.ResetTempVolume");
  }

  bool isTempLoseVolume = false;  // sounds of objects that begin now are mute
};

#pragma once

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

namespace platform {
class SceneObject;
}

// Where sound is heard.
struct AudioManager {
  static AudioManager& Instance() { return platform::Singleton<AudioManager>(); }

  static void SetRootGameObject(platform::SceneObject& /*root*/) {
    throw platform::NotBuilt("AudioManager.SetRootGameObject");
  }
  // Its own ear, for while the player has no model.
  static void SetAudioListener(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListener");
  }
  static void SetAudioListenerEx(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListenerEx");
  }

  bool isTempLoseVolume = false;  // for a while: the sounds of objects begin mute
};

#pragma once

#include "platform/core/not_built.h"

namespace platform {
class SceneObject;
}

// Where sound is heard.
struct AudioManager {
  static void SetRootGameObject(platform::SceneObject& /*root*/) {
    throw platform::NotBuilt("AudioManager.SetRootGameObject");
  }
  static void SetAudioListenerEx(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListenerEx");
  }
};

#pragma once

#include "platform/core/not_built.h"
#include "platform/scene/scene_object.h"

// Where sound is heard.
struct AudioManager {
  static void SetRootGameObject(platform::SceneObject& /*root*/) {
    throw platform::NotBuilt("AudioManager.SetRootGameObject");
  }
  static void SetAudioListenerEx(bool /*enabled*/) {
    throw platform::NotBuilt("AudioManager.SetAudioListenerEx");
  }
};

#pragma once

#include "platform/core/singleton.h"
#include "platform/media/audio_listener.h"

namespace platform {
class SceneObject;
}

// Where the player hears the world, and a mute for all that sounds.
class AudioManager {
 public:
  static AudioManager& Instance() { return platform::Singleton<AudioManager>(); }

  // That object gets an ear, and places for music and sounds. Before, nothing sounds.
  void SetRootGameObject(platform::SceneObject& root);

  // Switches the root's ear. It stays off while the player has a model, which has one of its own.
  void SetAudioListener(bool enabled);
  void SetAudioListenerEx(bool enabled);  // in any case

  // Silences all sounds that play, and the music, too, if that is included, until they are reset.
  void TempCloseVolume(bool includeBGMusic);
  void ResetTempVolume(bool includeBGMusic);

  bool isTempLoseVolume = false;  // sounds of objects that begin now are mute

 private:
  platform::Ref<platform::AudioListener> audioListener;
};

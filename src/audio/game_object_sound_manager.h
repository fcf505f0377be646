#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/held.h"

// Plays the sounds of objects. Each clip is loaded once, and kept until the pool is cleared.
class GameObjectSoundManager final : public platform::Object {
 public:
  static GameObjectSoundManager& Instance() { return platform::Singleton<GameObjectSoundManager>(); }

  // Plays the clip on `source`, which belongs to `object`. The first call for a clip plays it once it is
  // loaded. Calls that come meanwhile play nothing.
  void Play(platform::AudioSource& source, platform::SceneObject& object, std::string_view name, float volume,
            bool loop);
  // The same on the object's `SoundHander`, which no mute silences.
  void Play(platform::SceneObject& object, std::string_view name, float volume, bool loop);
  // Releases all clips but those that are still being loaded.
  static void ClearPool();

 private:
  struct PooledClip {
    platform::Ref<platform::AudioClip> clip;
    Held reference;  // empty while the clip loads
  };

  template <class Function>
  void PlayPooled(platform::SceneObject& object, std::string_view name, Function play);

  std::map<std::string, PooledClip, std::less<>> pool;  // by path
};

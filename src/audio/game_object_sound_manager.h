#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/core/singleton.h"
#include "platform/media/audio_source.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/held.h"

// The sounds of objects. It loads each clip once, and keeps it until the pool is cleared.
class GameObjectSoundManager final : public platform::Object {
 public:
  static GameObjectSoundManager& Instance() { return platform::Singleton<GameObjectSoundManager>(); }

  // Plays the clip on `source`, which belongs to `object`. The first who asks for a clip hears it once it is
  // loaded; who asks meanwhile hears nothing, and neither does anybody if there is no such clip.
  void Play(platform::AudioSource& source, platform::SceneObject& object, std::string_view name, float volume,
            bool loop);
  // Gives the clips back. One that still loads stays for the next call.
  static void ClearPool();

 private:
  struct PooledClip {
    platform::Ref<platform::AudioClip> clip;
    Held reference;  // none while it loads
  };
  struct Wish {
    platform::Ref<platform::AudioSource> source;
    platform::Ref<platform::SceneObject> object;
    std::string path;
    float volume;
    bool loop;
  };

  void Load(const Wish& wish);
  void OnLoaded(const Wish& wish, platform::Ref<platform::AudioClip> clip);

  std::map<std::string, PooledClip, std::less<>> pool;  // by the path that is loaded
};

#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "audio/sound_base.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

// The sounds of the interface, and spoken words, by their rows in the table of sounds. There are as many
// places as sounds that ever played at once. All ids below 0 share one more, where only a higher priority
// replaces what plays.
class SoundManager final : public platform::Object {
 public:
  static SoundManager& GetInstance() { return platform::Singleton<SoundManager>(); }

  // Gives the root an object for the sounds, unless there is one.
  void SetRootGameObject(platform::SceneObject& root);

  // Gives the id of the place where it plays, or 0 if it plays nothing. A later sound may get the same id.
  uint32_t PlaySound(int32_t soundID, bool loop);
  // False if there is no such place, or if it is that of the ids below 0.
  bool StopSound(uint32_t playId);
  // All but that of the ids below 0.
  void ResetAllSound();
  static void PreloadClips(std::span<const int32_t> soundIDs);

  // A mute of all that plays now.
  void TempCloseVolume();
  void ResetTempVolume();

 private:
  using OwnedSound = std::unique_ptr<SoundBase>;

  OwnedSound MakeSound();
  SoundBase& GetSound(int32_t soundID);

  platform::Ref<platform::SceneObject> slot;
  std::vector<OwnedSound> sounds;
  OwnedSound appointSound;  // that of the ids below 0, once there was one
  uint32_t lastId = 0;
};

#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <set>

#include "audio/bg_music_info.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

// The music. It steps back while a voice speaks.
class BgMusicManager final : public platform::Object {
 public:
  using Row = BgMusicInfo::Row;

  // The first call raises unless the driver is there.
  static BgMusicManager& GetInstance() { return platform::Singleton<BgMusicManager>(); }
  BgMusicManager();

  // Gives the root an object for the music, unless there is one.
  void SetRootGameObject(platform::SceneObject& root);

  // By its row in the table of music, on the channel of the light music. 0 is none: with `fadeOut` what plays
  // fades away. The last call wins.
  void PlayBgMusic(int32_t musicID, bool fadeOut, bool fadeIn);
  // At once, on the same channel or on that of the row's `audioNum`, which `callBack` gets before.
  void PlayBgMusic(const Row& row, const platform::Action<BgMusicInfo&>& callBack, bool isLightMusic);
  void StopAllBgMusic();
  // The player's own level, from 0 to 1.
  void SetMusicVolume(float level);
  // All music. What is asked for meanwhile begins when it is switched on again.
  void SetAudioSourceActive(bool active);

  // Somebody speaks for so long, or until `OnStopPlaySound` gets the number that this gives.
  uint32_t OnBeginPlaySound(float seconds);
  void OnStopPlaySound(uint32_t voice);

 private:
  using ChannelNumber = std::optional<int32_t>;  // none for the light music

  BgMusicInfo& GetAudioSource(ChannelNumber number);
  void OnChangeMusicVolume(float level);
  float GetShare() const;
  void SetShares();
  void Update();

  platform::Ref<platform::SceneObject> slot;
  std::map<ChannelNumber, BgMusicInfo> channels;
  std::set<uint32_t> voices;  // who speaks
  uint32_t lastVoice = 0;
};

#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "platform/media/audio_source.h"

// The kinds of sound that a character makes.
enum class ACTAudioSourceType { AttackSound, AttackVoice, BehitSound, BehitSelfSound, FootSound, SpeakSound };

// The audio sources of a character, made when they are first needed. Attacks have several, and use them in
// turn. Every other kind of sound has one, so that a new sound ends the last of its kind.
class ACTAudioSourceManager {
 public:
  using Source = platform::Ref<platform::AudioSource>;

  ACTAudioSourceManager(platform::SceneObject& model, size_t maxAudioSourceCount);

  // Null for an unknown type.
  Source GetAudioSource(ACTAudioSourceType type);
  // Gives the next attack to that source. Missing sources before it are made with it.
  void SetAsIndex(size_t index) { Attacks().next = index % Attacks().most; }

  // Mute the sounds of fights: attacks, roars and landed blows. All others stay as they are.
  void TempCloseVolume() { SetFightVolume(0); }
  void ResetTempVolume();

 private:
  struct Channel {
    std::vector<Source> sources;
    size_t next = 0;
    size_t most = 1;  // number of sources
  };

  Channel& Attacks() { return channels.front(); }
  Source AddComponent() const;
  void SetFightVolume(float volume);

  platform::SceneObject& model;
  std::array<Channel, 6> channels;  // one for each `ACTAudioSourceType`
};

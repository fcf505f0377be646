#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "platform/media/audio_source.h"

// For what a character makes a sound.
enum class ACTAudioSourceType { AttackSound, AttackVoice, BehitSound, BehitSelfSound, FootSound, SpeakSound };

// The audio sources of a character, made when they are first needed. A new sound takes the place of the last
// one of its kind; attacks have several sources, and use them by turns.
class ACTAudioSourceManager {
 public:
  using Source = platform::Ref<platform::AudioSource>;

  ACTAudioSourceManager(platform::SceneObject& model, size_t maxAudioSourceCount);

  // Null for a value that is none of the types.
  Source GetAudioSource(ACTAudioSourceType type);
  // The attack source whose turn is next. Those that it passes over are made, too.
  void SetAsIndex(size_t index) { Attacks().next = index % Attacks().most; }

  // What is heard of a fight: attacks, roars, and blows that have landed. The rest stays as it is.
  void TempCloseVolume() { SetFightVolume(0); }
  void ResetTempVolume();

 private:
  struct Channel {
    std::vector<Source> sources;
    size_t next = 0;
    size_t most = 1;  // sources
  };

  Channel& Attacks() { return channels.front(); }
  Source AddComponent() const;
  void SetFightVolume(float volume);

  platform::SceneObject& model;
  std::array<Channel, 6> channels;  // by type
};

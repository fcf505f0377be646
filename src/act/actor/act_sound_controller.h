#pragma once

#include <string_view>
#include <vector>

#include "act/actor/act_audio_source_manager.h"
#include "proto/actdata/sound_events.h"

class ACTActor;

// The ground under a foot. Its place in the lists of a character's record is its number.
enum class ACTFootSoundType { Default, Water, Sand };

// The sounds of a character, as its record and the events of its skills tell. What they lack is silent.
class ACTSoundController {
 public:
  explicit ACTSoundController(ACTActor& actor);

  // A skill's, of whoever casts it: its own sound, and that of a blow that has landed.
  void PlayHitSoundFX(const ACTEventSoundFX& event);
  void PlayBeHitSoundFX(const ACTEventBeHitSoundFX& event);

  // Its cries.
  void PlaySelfBeHitSound();
  void PlayBornSound();
  void PlayDeadSound();

  void PlayFootSound(ACTFootSoundType type);
  void PlaySpeakSound(std::string_view path);
  // One that is loaded, beside those of its attacks.
  void PlayClip(platform::Ref<platform::AudioClip> clip, float volume);

  void TempCloseVolume() { sources.TempCloseVolume(); }
  void ResetTempVolume() { sources.ResetTempVolume(); }

  // For the next creature.
  void Reset() { nextCry = 0; }

 private:
  using Type = ACTAudioSourceType;

  template <class Sound> void PlayAny(const std::vector<Sound>& sounds, float rate, Type type);
  void Play(std::string_view path, Type type);

  ACTActor& actor;
  ACTAudioSourceManager sources;
  size_t nextCry = 0;  // of those that come in order
};

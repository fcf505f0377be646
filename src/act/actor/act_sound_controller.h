#pragma once

#include <string_view>
#include <vector>

#include "act/actor/act_audio_source_manager.h"
#include "proto/actdata/sound_events.h"

class ACTActor;

// The ground under a foot. The values are places in the lists of a character's record.
enum class ACTFootSoundType { Default, Water, Sand };

// Plays the sounds of a character that its record and the events of its skills name.
class ACTSoundController {
 public:
  explicit ACTSoundController(ACTActor& actor);

  // Sounds of a skill, both on the character that casts it: that of the skill itself, and that of a landed
  // blow.
  void PlayHitSoundFX(const ACTEventSoundFX& event);
  void PlayBeHitSoundFX(const ACTEventBeHitSoundFX& event);

  // Cries of the character.
  void PlaySelfBeHitSound();
  void PlayBornSound();
  void PlayDeadSound();

  void PlayFootSound(ACTFootSoundType type);
  void PlaySpeakSound(std::string_view path);
  // Plays a loaded clip, on the sources of the attacks.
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
  size_t nextCry = 0;  // where the record wants the cries in order
};

#pragma once

#include "act/actor/i_act_sound_player.h"

// Plays built-in sounds, until the game installs its own player.
class ACTSimpleSoundPlayer final : public IACTSoundPlayer {
 public:
  // Plays at the volume of the action system, whatever `volume` says. A missing sound is logged, and changes
  // nothing.
  void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) override;
};

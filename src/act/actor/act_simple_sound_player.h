#pragma once

#include "act/actor/i_act_sound_player.h"

// Serves until the game installs its own: it knows only the built-in sounds.
class ACTSimpleSoundPlayer final : public IACTSoundPlayer {
 public:
  // At the volume of the action system, whatever `volume` says. A sound that is missing is logged, and
  // changes nothing.
  void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) override;
};

#pragma once

#include "act/actor/i_act_sound_player.h"

// Plays the sounds of characters from their bundles.
class ACTRuntimeSoundPlayer final : public IACTSoundPlayer {
 public:
  void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) override;
};

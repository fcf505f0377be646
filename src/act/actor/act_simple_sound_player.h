#pragma once

#include "act/actor/i_act_sound_player.h"
#include "platform/core/not_built.h"

class ACTSimpleSoundPlayer final : public IACTSoundPlayer {
 public:
  void Play(platform::AudioSource&, std::string_view, float, bool) override {
    throw platform::NotBuilt("ACTSimpleSoundPlayer.Play");
  }
};

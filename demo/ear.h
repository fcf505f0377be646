#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "act/actor/i_act_sound_player.h"

namespace demo {
// As long as it lives, it hears the sounds of all characters and effects, which still play.
class Ear {
 public:
  // `hear` gets the name of a sound, as "Slash.ogg".
  explicit Ear(std::function<void(std::string_view name)> hear);
  Ear(const Ear&) = delete;
  Ear& operator=(const Ear&) = delete;
  ~Ear();

 private:
  std::unique_ptr<IACTSoundPlayer> player;  // the game's own
};
}  // namespace demo

#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "act/actor/i_act_sound_player.h"

namespace demo {
// Hears the sounds of characters and effects while it lives, by names such as "Slash.ogg". They still play.
class Ear {
 public:
  using Listener = std::function<void(std::string_view name)>;

  explicit Ear(Listener listener);
  Ear(const Ear&) = delete;
  Ear& operator=(const Ear&) = delete;
  ~Ear();

 private:
  class Player;
};
}  // namespace demo

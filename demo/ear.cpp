#include "demo/ear.h"

#include <utility>

#include "act/system/act_system_driver.h"

namespace demo {
using namespace platform;

class Ear::Player final : public IACTSoundPlayer {
 public:
  Player(Listener listener, std::unique_ptr<IACTSoundPlayer> player)
      : listener(std::move(listener)), player(std::move(player)) {}

  void Play(AudioSource& source, std::string_view path, float volume, bool loop) override {
    listener(path.substr(path.rfind('/') + 1));
    player->Play(source, path, volume, loop);
  }

  const Listener listener;
  std::unique_ptr<IACTSoundPlayer> player;  // the game's own
};

Ear::Ear(Listener listener) {
  std::unique_ptr<IACTSoundPlayer>& player = ACTSystemDriver::GetInstance()->SoundPlayer;
  player = std::make_unique<Player>(std::move(listener), std::move(player));
}

Ear::~Ear() {
  if (const auto driver = ACTSystemDriver::GetInstance())
    driver->SoundPlayer = std::move(dynamic_cast<Player&>(*driver->SoundPlayer).player);
}
}  // namespace demo

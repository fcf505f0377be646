/*
 * Puts a wrapper around the driver's sound player that reports the name of a sound and then plays
 * it. The Ear owns the original meanwhile, the wrapper only refers to it, and the destructor hands
 * it back to the driver.
 */
#include "demo/ear.h"

#include <utility>

#include "act/system/act_system_driver.h"

namespace demo {
namespace {
class HeardPlayer final : public IACTSoundPlayer {
 public:
  HeardPlayer(IACTSoundPlayer& player, std::function<void(std::string_view)> hear)
      : player(player), hear(std::move(hear)) {}
  void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) override {
    // For a path without a slash, rfind() gives npos, and npos + 1 wraps to 0, so the whole path
    // is the name.
    hear(path.substr(path.rfind('/') + 1));
    player.Play(source, path, volume, loop);
  }

 private:
  IACTSoundPlayer& player;
  const std::function<void(std::string_view)> hear;
};
}  // namespace

Ear::Ear(std::function<void(std::string_view)> hear)
    : player(std::move(ACTSystemDriver::GetInstance()->SoundPlayer)) {
  ACTSystemDriver::GetInstance()->SoundPlayer = std::make_unique<HeardPlayer>(*player, std::move(hear));
}

Ear::~Ear() {
  // The driver may be gone by now. If not, the assignment also destroys the wrapper.
  if (const auto driver = ACTSystemDriver::GetInstance()) driver->SoundPlayer = std::move(player);
}
}  // namespace demo

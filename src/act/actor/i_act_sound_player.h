#pragma once

#include <string_view>

namespace platform {
class AudioSource;
}

// Plays the sounds of characters.
class IACTSoundPlayer {
 public:
  virtual ~IACTSoundPlayer() = default;
  virtual void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) = 0;
};

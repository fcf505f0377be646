#pragma once

#include <string_view>

#include "platform/media/audio_source.h"

// Plays the sounds of characters and effects.
class IACTSoundPlayer {
 public:
  virtual ~IACTSoundPlayer() = default;
  // The path is one of action data: "Assets/Resources/Sound/Slash.ogg".
  virtual void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) = 0;
};

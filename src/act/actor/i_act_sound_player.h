#pragma once

#include <string_view>

#include "platform/media/audio_source.h"

// Plays the sounds of characters and effects.
class IACTSoundPlayer {
 public:
  virtual ~IACTSoundPlayer() = default;
  // `path` is as in the action data: "Assets/Resources/Sound/Slash.ogg".
  virtual void Play(platform::AudioSource& source, std::string_view path, float volume, bool loop) = 0;
};

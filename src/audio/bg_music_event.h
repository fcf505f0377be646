#pragma once

#include <string>

#include "foundation/text/a10001.h"

// The names on the event bus that tell of volumes.
struct BgMusicEvent : foundation::Names<BgMusicEvent> {
  const std::string CHANGE_MUSIC_VOLUME = Text(536);  // float level, from 0 to 1
};

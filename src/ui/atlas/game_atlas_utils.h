#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/not_built.h"

// Knows in which atlas a sprite lies.
struct GameAtlasUtils : foundation::Names<GameAtlasUtils> {
  static void Init() { throw platform::NotBuilt("GameAtlasUtils.Init"); }

  const std::string ATLAS_JSON_PATH = Text(20000);
};

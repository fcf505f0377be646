#pragma once

#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/math/vector.h"

// Knows in which atlas each sprite lies. That stands in a table, which start-up asks for. Main thread only.
struct GameAtlasUtils : foundation::Names<GameAtlasUtils> {
  // The clear rim of a sprite is cut off, so it is a part of its frame. All in pixels.
  struct SpriteParams {
    std::string atlas;  // the path of the atlas object, whose image has the template of the sprites' keys
    platform::Vector2 place;  // of its upper left corner, to the right and down from that of the frame
    platform::Vector2 size;
    platform::Vector2 frame;
  };

  // Asks for the table. Only the first call does.
  static void Init();
  static bool IsLoaded();

  // Null until the table is there, and, with an error line, for a sprite that it lacks. What it gives stays.
  static const SpriteParams* GetSpriteParams(std::string_view spriteName);
  // The key under which a sprite is loaded with its atlas. The first template that is given for a name counts
  // from then on.
  static const std::string& GetSpriteKeyByName(const std::string& spriteName,
                                               std::string_view spriteKeyTemplate);

  const std::string ATLAS_JSON_PATH = Text(20000);
};

#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/core/delegate.h"
#include "platform/math/vector.h"
#include "platform/render/sprite.h"

class XIcon;
namespace platform {
class SceneObject;
}

// How an icon shows its sprite.
struct IconLook {
  int32_t colorId = 0;  // a row of the config table color; white if it has none
  bool raycastTarget = false;
  float gray = 1;               // 0 is fully gray, 1 is not
  bool resetContainer = false;  // the object may have another size than when it got its first icon
  bool autoSize = false;        // the object gets the size of the sprite, and not the other way round
  float scale = 1;
  bool flowLight = false;
};

// Knows in which atlas each sprite lies, and puts icons on objects. Where the sprites lie stands in a table,
// which start-up asks for. Main thread only.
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
  // Calls once the table is there: at once, or in a later frame.
  static void WhenLoaded(const platform::Action<>& callback);

  // Null until the table is there, and for a sprite that it lacks, of which one error line tells. What it
  // gives stays.
  static const SpriteParams* GetSpriteParams(std::string_view spriteName);
  // The key under which a sprite is loaded with its atlas. The first template that is given for a name counts
  // from then on.
  static const std::string& GetSpriteKeyByName(const std::string& spriteName,
                                               std::string_view spriteKeyTemplate);
  // Null, with an error line, if no such sprite is loaded.
  static platform::Ref<platform::Sprite> GetSprite(const std::string& spriteName,
                                                   std::string_view spriteKeyTemplate);

  // Show an icon on that object, with the `XIcon` that is there or a new one: that of a row of the config
  // table icon_item, or a sprite by its name.
  static platform::Ref<XIcon> AddIcon(platform::SceneObject& parent, int32_t iconId, const IconLook& look);
  static platform::Ref<XIcon> AddSprite(platform::SceneObject& parent, const std::string& spriteName,
                                        const IconLook& look);

  const std::string ATLAS_JSON_PATH = Text(20000);
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/render/sprite.h"
#include "platform/scene/scene_object.h"
#include "ui/atlas/game_atlas_utils.h"
#include "ui/controls/image_wrapper.h"

// What all have in common that show sprites of an atlas on an object: they hang the atlas there, and give its
// image one sprite after the other.
namespace ui {
// Hangs an atlas on the upper left corner of that object, and gives its image. Raises if it has none.
ImageWrapper& HangAtlas(platform::SceneObject& atlas, platform::SceneObject& owner);

// The area that the frames of sprites fill.
struct FrameArea {
  platform::Vector2 size;
  platform::Vector2 corner = {};  // the upper left one, seen from that of the object

  // Puts an image to where that sprite lies in its frame.
  void Place(const ImageWrapper& image, const GameAtlasUtils::SpriteParams& sprite) const;
};

struct AtlasSprite {
  platform::Ref<platform::Sprite> sprite;
  const GameAtlasUtils::SpriteParams* params;
};
using AtlasSprites = std::shared_ptr<const std::vector<AtlasSprite>>;

// All of them in that order, for an animation. What is no sprite of the first one's atlas is left out, with
// an error line. Equal lists are looked up once, and share what was found as long as somebody has it.
AtlasSprites FindSprites(const std::vector<std::string>& names, const ImageWrapper& image);
}  // namespace ui

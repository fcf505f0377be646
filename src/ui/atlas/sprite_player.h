#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/render/sprite.h"
#include "platform/scene/scene_object.h"
#include "ui/controls/image_wrapper.h"

// Shows sprites of one atlas in the rectangle of its object, a new one in each frame. It waits while the
// atlas is not there yet. A name that leads to no sprite is left out, with an error line.
class SpritePlayer final : public platform::Component {
 public:
  std::vector<std::string> spriteNameList;  // before its first frame; the first one tells the atlas
  bool isAnimation = true;                  // else the sprite stays

 private:
  // A sprite, and which part of the rectangle it covers: two corners, as fractions.
  struct Picture {
    platform::Ref<platform::Sprite> sprite;
    platform::Vector2 lowerLeft, upperRight;
  };

  void OnFrame() override;

  void AskForAtlas();
  void TakeAtlas(platform::Ref<platform::SceneObject> atlas);
  void FindPictures();
  std::optional<Picture> FindPicture(const std::string& spriteName, std::string_view atlas) const;
  void Show(const Picture& picture) const;

  bool isAtlasAsked = false;
  platform::Ref<ImageWrapper> image;
  std::vector<Picture> pictures;
  size_t spriteIndex = 0;
};

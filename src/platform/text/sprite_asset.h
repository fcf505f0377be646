#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/render/sprite.h"

namespace platform {
// The pictures of a rich text as the description of an object writes them.
struct SpriteAssetDescription {
  std::string name;
  std::vector<SpriteDescription> sprites;
};

// One of the pictures.
struct SpriteInfor {
  int32_t ID = 0;
  std::string name;
  Vector2 pivot{};  // as fractions of the rectangle
  Rect rect{};      // pixels of its texture
  Ref<Sprite> sprite{};
};

// Pictures as a bundle has them that keeps their texture, too, under a name of its own.
struct StoredSpriteAsset {
  std::string texSource;
  std::vector<SpriteInfor> listSpriteInfor;
};

// The pictures that a text may show among its letters.
class SpriteAsset final : public Asset {
 public:
  // Destroying it leaves the sprites.
  static Ref<SpriteAsset> Create(std::string_view name, const std::vector<Ref<Sprite>>& sprites);
  // Its sprites end with it.
  static Ref<SpriteAsset> FromDescription(const SpriteAssetDescription& description);
  // Cuts the pictures from the texture. Raises without one, or if a picture does not lie inside it.
  static Ref<SpriteAsset> Cut(Ref<Texture> texSource, std::vector<SpriteInfor> listSpriteInfor);

  // Null if none has that name.
  Ref<Sprite> Find(std::string_view name) const;

  const Ref<Texture> texSource;  // null if the pictures do not share one
  const std::vector<SpriteInfor> listSpriteInfor;

 private:
  SpriteAsset(std::string_view name, Ref<Texture> texSource, std::vector<SpriteInfor> listSpriteInfor)
      : Asset(name), texSource(texSource), listSpriteInfor(std::move(listSpriteInfor)) {}

  OwnedAssets madeAssets;
};
}  // namespace platform

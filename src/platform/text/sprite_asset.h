#pragma once

#include <string>
#include <vector>

#include "platform/render/sprite.h"

namespace platform {
// The pictures of a rich text as the description of an object writes them.
struct SpriteAssetDescription {
  std::string name;
  std::vector<SpriteDescription> sprites;
};

// The pictures that a rich text may show among its letters. Destroying it leaves the sprites.
class SpriteAsset final : public Asset {
 public:
  static Ref<SpriteAsset> Create(std::string_view name, std::vector<Ref<Sprite>> sprites);
  // Its sprites end with it.
  static Ref<SpriteAsset> FromDescription(const SpriteAssetDescription& description);

  // Null if none has that name.
  Ref<Sprite> Find(std::string_view name) const;

 private:
  SpriteAsset(std::string_view name, std::vector<Ref<Sprite>> sprites)
      : Asset(name), sprites(std::move(sprites)) {}

  const std::vector<Ref<Sprite>> sprites;
  OwnedAssets madeAssets;
};
}  // namespace platform

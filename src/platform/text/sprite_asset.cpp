#include "platform/text/sprite_asset.h"

#include <algorithm>

namespace platform {
Ref<SpriteAsset> SpriteAsset::Create(std::string_view name, std::vector<Ref<Sprite>> sprites) {
  return Store(std::unique_ptr<SpriteAsset>(new SpriteAsset(name, std::move(sprites))));
}

Ref<SpriteAsset> SpriteAsset::FromDescription(const SpriteAssetDescription& description) {
  OwnedAssets made;
  std::vector<Ref<Sprite>> sprites;
  for (const SpriteDescription& sprite : description.sprites) {
    sprites.push_back(Sprite::FromDescription(sprite));
    made.Add(sprites.back());
  }
  const Ref<SpriteAsset> asset = Create(description.name, std::move(sprites));
  asset->madeAssets = std::move(made);
  return asset;
}

Ref<Sprite> SpriteAsset::Find(std::string_view name) const {
  const auto found = std::ranges::find_if(
      sprites, [&](const Ref<Sprite>& sprite) { return sprite && sprite->name == name; });
  return found == sprites.end() ? nullptr : *found;
}
}  // namespace platform

#include "platform/text/sprite_asset.h"

#include <algorithm>

namespace platform {
Ref<SpriteAsset> SpriteAsset::Create(std::string_view name, const std::vector<Ref<Sprite>>& sprites) {
  std::vector<SpriteInfor> all;
  for (const Ref<Sprite>& sprite : sprites) {
    const int32_t id = static_cast<int32_t>(all.size());
    all.push_back({id, sprite->name, sprite->cut.pivot, sprite->cut.rect, sprite});
  }
  const Ref<Texture> first = sprites.empty() ? nullptr : sprites.front()->texture;
  const bool isShared =
      std::ranges::all_of(sprites, [&](const Ref<Sprite>& sprite) { return sprite->texture == first; });
  return Store(
      std::unique_ptr<SpriteAsset>(new SpriteAsset(name, isShared ? first : nullptr, std::move(all))));
}

Ref<SpriteAsset> SpriteAsset::FromDescription(const SpriteAssetDescription& description) {
  OwnedAssets made;
  std::vector<Ref<Sprite>> sprites;
  for (const SpriteDescription& sprite : description.sprites) {
    sprites.push_back(Sprite::FromDescription(sprite));
    made.Add(sprites.back());
  }
  const Ref<SpriteAsset> asset = Create(description.name, sprites);
  asset->madeAssets = std::move(made);
  return asset;
}

Ref<SpriteAsset> SpriteAsset::Cut(Ref<Texture> texSource, std::vector<SpriteInfor> listSpriteInfor) {
  OwnedAssets made;
  for (auto& [id, name, pivot, rect, sprite] : listSpriteInfor) {
    sprite = Sprite::Create(texSource, {.rect = rect, .pivot = pivot});
    sprite->name = name;
    made.Add(sprite);
  }
  const Ref<SpriteAsset> asset =
      Store(std::unique_ptr<SpriteAsset>(new SpriteAsset("", texSource, std::move(listSpriteInfor))));
  asset->madeAssets = std::move(made);
  return asset;
}

Ref<Sprite> SpriteAsset::Find(std::string_view name) const {
  const auto found = std::ranges::find(listSpriteInfor, name, &SpriteInfor::name);
  return found == listSpriteInfor.end() ? nullptr : found->sprite;
}
}  // namespace platform

#pragma once

#include <utility>

#include "platform/text/sprite_asset.h"
#include "platform/ui/graphic.h"

// The base of what draws pictures of a sprite asset. All lie on one texture; without one they are plain.
class SpriteGraphic : public platform::Graphic {
 public:
  platform::Ref<platform::SpriteAsset> GetSpriteAsset() const { return spriteAsset; }
  void SetSpriteAsset(platform::Ref<platform::SpriteAsset> value) {
    if (std::exchange(spriteAsset, value) != value) SetAllDirty();
  }

  platform::Ref<platform::Texture> GetTexture() const override {
    return spriteAsset ? spriteAsset->texSource : nullptr;
  }

 private:
  platform::Ref<platform::SpriteAsset> spriteAsset;
};

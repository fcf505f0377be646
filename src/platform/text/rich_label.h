#pragma once

#include <optional>

#include "platform/text/font_asset.h"
#include "platform/text/label.h"
#include "platform/text/sprite_asset.h"

namespace platform {
// A part of a text that one can tap: <link="rules">tap here</link>.
struct TextLink {
  std::string id;
  std::string text;  // without marks

  bool operator==(const TextLink&) const = default;
};

// A label with pictures and links among its letters: <sprite name="Coin">.
class RichLabel : public Label {
 public:
  Ref<FontAsset> GetFontAsset() const { return fontAsset; }
  void SetFontAsset(Ref<FontAsset> value);
  // What it is drawn with: the material that every graphic has, under the name that belongs to font sets.
  Ref<Material> GetSharedMaterial() const { return Graphic::GetMaterial(); }
  void SetSharedMaterial(Ref<Material> value) { Graphic::SetMaterial(value); }
  // A picture that it lacks shows as its mark.
  Ref<SpriteAsset> GetSpriteAsset() const { return spriteAsset; }
  void SetSpriteAsset(Ref<SpriteAsset> value);

  // Those that have letters, in the order of the text.
  std::vector<TextLink> GetLinks() const;
  // The number of the link that lies under a pixel of the screen, or -1. Without a camera pixels are world
  // units.
  int32_t FindLink(Vector2 pixel, Ref<Camera> camera = nullptr) const;

 protected:
  KnownMarks GetKnownMarks() const override { return {ObeysMarks(), true, spriteAsset}; }

 private:
  Ref<FontAsset> fontAsset;
  Ref<SpriteAsset> spriteAsset;
};
}  // namespace platform

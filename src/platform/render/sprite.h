#pragma once

#include <string>

#include "platform/math/rect.h"
#include "platform/render/texture.h"

namespace platform {
// How a sprite is cut from its texture.
struct SpriteCut {
  Rect rect;        // pixels
  Vector2 pivot{};  // as fractions of that rectangle
  float pixelsPerUnit = 100;
  Vector4 border{};  // left, bottom, right, top: the pixels that a sliced image does not stretch
};

// A sprite as the description of an object writes it: {"name": "Frame", "width": 64, "height": 32}, with a
// colour if it is not white, and a border as above. A round one is clear in its corners.
struct SpriteDescription {
  std::string name;
  int width = 1;
  int height = 1;
  Color color = Color::White;
  bool isRound = false;
  Vector4 border{};
};

// A sprite as a bundle has it that keeps the texture, too, under a name of its own. Many may share that.
struct SharedSpriteDescription {
  std::string texture;
  SpriteCut cut;
};

// A rectangle of a texture. Destroying either leaves the other.
class Sprite final : public Asset {
 public:
  // Named as the texture is. Both raise without a texture, or if the rectangle does not lie inside it.
  static Ref<Sprite> Create(Ref<Texture> texture, const SpriteCut& cut);
  static Ref<Sprite> OfWhole(Ref<Texture> texture, Vector2 pivot = {});
  // The whole of a new texture, which ends with it, with the pivot in the middle.
  static Ref<Sprite> FromDescription(const SpriteDescription& description);

  const Ref<Texture> texture;
  const SpriteCut cut;
  const Rect outerRect;  // the cut's rectangle, as fractions of the texture

 private:
  Sprite(Ref<Texture> texture, const SpriteCut& cut, Rect outerRect)
      : Asset(texture->name), texture(texture), cut(cut), outerRect(outerRect) {}

  OwnedAssets madeAssets;
};
}  // namespace platform

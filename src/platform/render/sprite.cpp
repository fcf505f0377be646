#include "platform/render/sprite.h"

#include <algorithm>

#include "platform/math/scalar.h"

namespace platform {
namespace {
Vector2 SizeOf(Ref<Texture> texture) {
  if (!texture) throw Error("a sprite needs a texture");
  return {static_cast<float>(texture->width), static_cast<float>(texture->height)};
}

Pixels Disc(int width, int height, Color color) {
  Pixels pixels(width, height, color);
  const Vector2 radius = Vector2{static_cast<float>(width), static_cast<float>(height)} / 2;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const float reach = Length(Vector2{(x + 0.5f) / radius.x - 1, (y + 0.5f) / radius.y - 1});
      pixels.At(x, y).a *= Clamp01((1 - reach) * std::min(radius.x, radius.y));  // soft over one pixel
    }
  }
  return pixels;
}
}  // namespace

Ref<Sprite> Sprite::Create(Ref<Texture> texture, const SpriteCut& cut) {
  const Vector2 size = SizeOf(texture);
  const auto [x, y, width, height] = cut.rect;
  const bool liesInside =
      x >= 0 && y >= 0 && width >= 0 && height >= 0 && x + width <= size.x && y + height <= size.y;
  if (!liesInside)
    throw Error("a sprite of {} x {} at {}, {} leaves its texture of {} x {}", width, height, x, y, size.x,
                size.y);
  const Rect outerRect{x / size.x, y / size.y, width / size.x, height / size.y};
  return Store(std::unique_ptr<Sprite>(new Sprite(texture, cut, outerRect)));
}

Ref<Sprite> Sprite::OfWhole(Ref<Texture> texture, Vector2 pivot) {
  const Vector2 size = SizeOf(texture);
  return Create(texture, {.rect = {0, 0, size.x, size.y}, .pivot = pivot});
}

Ref<Sprite> Sprite::FromDescription(const SpriteDescription& description) {
  const auto& [name, width, height, color, isRound, border] = description;
  const Ref<Texture> texture = Texture::FromDescription({.width = width, .height = height, .color = color});
  texture->name = name;
  if (isRound) texture->SetPixels(Disc(width, height, color));
  const Rect whole{0, 0, static_cast<float>(width), static_cast<float>(height)};
  const Ref<Sprite> sprite = Create(texture, {.rect = whole, .pivot = {0.5f, 0.5f}, .border = border});
  sprite->madeAssets.Add(texture);
  return sprite;
}
}  // namespace platform

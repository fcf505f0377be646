#include <algorithm>

#include "platform/ui/image.h"
#include "platform/ui/quad.h"

namespace platform {
namespace {
// A piece of one side of an image, and the piece of the sprite that lies there. All sides run from 0 to 1.
struct Piece {
  float start = 0, end = 1;
  float from = 0, to = 1;
};
using Pieces = std::vector<Piece>;

struct Cut {
  Pieces across{Piece()}, up{Piece()};
};

// The borders keep their size, unless the side is shorter than both.
Pieces Slice(float length, float pixels, float before, float after) {
  const float whole = std::max(length, before + after);
  const float start = before / whole, end = 1 - after / whole;
  const float from = before / pixels, to = 1 - after / pixels;
  return {{0, start, 0, from}, {start, end, from, to}, {end, 1, to, 1}};
}

// The pieces of a tiled length. The last one is cut off.
Pieces Tile(float length, float pixels) {
  constexpr float MostTiles = 100;  // more would be too small to see, so these grow
  const float count = std::min(length / pixels, MostTiles);
  Pieces pieces;
  for (float tile = 0; tile < count; ++tile) {
    const float end = std::min(tile + 1, count);
    pieces.push_back({tile / count, end / count, 0, end - tile});
  }
  return pieces;
}

Pieces Fill(float amount, int32_t origin) {
  constexpr int32_t FromRight = 1;
  const float start = origin == FromRight ? 1 - amount : 0;
  return {{start, start + amount, start, start + amount}};
}

Vector2 PixelsOf(const Sprite* sprite) { return sprite ? sprite->cut.rect.Size() : Vector2(); }

Cut CutUp(const Image& image, const Sprite* sprite, Vector2 size) {
  if (image.GetType() == ImageType::Filled)
    return {.across = Fill(image.GetFillAmount(), image.GetFillOrigin())};
  const Vector2 pixels = PixelsOf(sprite);
  if (pixels.x <= 0 || pixels.y <= 0) return {};
  if (image.GetType() == ImageType::Tiled) return {Tile(size.x, pixels.x), Tile(size.y, pixels.y)};
  if (image.GetType() == ImageType::Simple) return {};
  const auto [left, bottom, right, top] = sprite->cut.border;
  return {Slice(size.x, pixels.x, left, right), Slice(size.y, pixels.y, bottom, top)};
}

// Shrinks toward the pivot, where the plane has its origin.
Rect KeepAspect(Rect rect, Vector2 pixels) {
  const float scale = std::min(rect.width / pixels.x, rect.height / pixels.y);
  const float x = scale * pixels.x / rect.width, y = scale * pixels.y / rect.height;
  return {rect.x * x, rect.y * y, rect.width * x, rect.height * y};
}
}  // namespace

Geometry Image::MakeShape() const {
  Rect place = GetUiRect().GetRect();
  if (!(place.width > 0 && place.height > 0)) return {};
  const Sprite* const shown = GetShownSprite().Get();
  const Vector2 pixels = PixelsOf(shown);
  const bool hasAspect = type == ImageType::Simple || type == ImageType::Filled;
  if (hasAspect && preservesAspect && pixels.x > 0 && pixels.y > 0) place = KeepAspect(place, pixels);
  const Rect window = shown ? shown->outerRect : Rect();
  const auto at = [&](Vector2 corner, Vector2 texturePoint) {
    return QuadCorner{place.Min() + Scale(corner, place.Size()),
                      window.Min() + Scale(texturePoint, window.Size())};
  };
  const Cut cut = CutUp(*this, shown, place.Size());
  Geometry shape;
  for (const Piece& row : cut.up) {
    for (const Piece& column : cut.across)
      AddQuad(shape, at({column.start, row.start}, {column.from, row.from}),
              at({column.end, row.end}, {column.to, row.to}), GetColor());
  }
  return shape;
}
}  // namespace platform

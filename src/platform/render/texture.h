#pragma once

#include "platform/render/asset.h"

namespace platform {
enum class TextureKind { Flat, Cube };

// It keeps no pixels.
class Texture final : public Asset {
 public:
  // Raises unless both sides are above 0.
  static Ref<Texture> Create(int width, int height, TextureKind kind = TextureKind::Flat);
  // Of the size that the header of a PNG or JPEG file tells. Null if that header is bad.
  static Ref<Texture> FromImage(std::string_view bytes);

  // Takes the size of another image. False, and no change, if the header is bad.
  bool LoadImage(std::string_view bytes);

  int width;  // pixels
  int height;
  const TextureKind kind;

 private:
  Texture(int width, int height, TextureKind kind) : Asset(""), width(width), height(height), kind(kind) {}
};
}  // namespace platform

#pragma once

#include "platform/render/asset.h"

namespace platform {
enum class TextureKind { Flat, Cube };

// It keeps no pixels.
class Texture final : public Asset {
 public:
  // Raises unless both sides are above 0.
  static Ref<Texture> Create(int width, int height, TextureKind kind = TextureKind::Flat);

  const int width;
  const int height;
  const TextureKind kind;

 private:
  Texture(int width, int height, TextureKind kind) : Asset(""), width(width), height(height), kind(kind) {}
};
}  // namespace platform

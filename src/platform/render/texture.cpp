#include "platform/render/texture.h"

#include "platform/render/image_header.h"

namespace platform {
Ref<Texture> Texture::Create(int width, int height, TextureKind kind) {
  if (width <= 0 || height <= 0) throw Error("a texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<Texture>(new Texture(width, height, kind)));
}

Ref<Texture> Texture::FromImage(std::string_view bytes) {
  const std::optional<ImageSize> size = ReadImageSize(bytes);
  return size ? Create(size->width, size->height) : nullptr;
}

bool Texture::LoadImage(std::string_view bytes) {
  const std::optional<ImageSize> size = ReadImageSize(bytes);
  if (!size) return false;
  width = size->width;
  height = size->height;
  return true;
}
}  // namespace platform

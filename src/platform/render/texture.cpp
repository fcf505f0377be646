#include "platform/render/texture.h"

namespace platform {
Ref<Texture> Texture::Create(int width, int height, TextureKind kind) {
  if (width <= 0 || height <= 0) throw Error("a texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<Texture>(new Texture(width, height, kind)));
}
}  // namespace platform

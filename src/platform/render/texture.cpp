#include "platform/render/texture.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/picture/pictures.h"
#include "platform/render/image_file.h"
#include "platform/render/image_header.h"

namespace platform {
Ref<Texture> Texture::Create(int width, int height, TextureKind kind) {
  if (width <= 0 || height <= 0) throw Error("a texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<Texture>(new Texture(width, height, kind)));
}

Ref<Texture> Texture::FromDescription(const TextureDescription& description) {
  const Ref<Texture> texture = Create(description.width, description.height, description.kind);
  texture->SetPixels({1, 1, description.color});
  return texture;
}

Ref<Texture> Texture::FromImage(SharedBytes file) {
  const std::optional<ImageSize> size = ReadImageSize(file.view);
  if (!size) return nullptr;
  const Ref<Texture> texture = Create(size->width, size->height);
  texture->image = std::move(file);
  return texture;
}

bool Texture::LoadImage(SharedBytes file) {
  const std::optional<ImageSize> size = ReadImageSize(file.view);
  if (!size) return false;
  width = size->width;
  height = size->height;
  image = std::move(file);
  return true;
}

const Pixels& Texture::GetPixels() {
  if (image.view.empty()) return pixels;
  Pictures::Instance().Count(&PictureWork::images);
  const SharedBytes file = std::exchange(image, {});
  try {
    pixels = DecodeImage(file.view);
  } catch (const std::exception& error) {
    EngineLog::Warning(
        fmt::format("the image {:?} of {} x {} is shown grey: {}", name, width, height, error.what()));
    pixels = Pixels(1, 1, {0.5f, 0.5f, 0.5f});
  }
  return pixels;
}

void Texture::SetPixels(Pixels newPixels) {
  image = {};
  pixels = std::move(newPixels);
}
}  // namespace platform

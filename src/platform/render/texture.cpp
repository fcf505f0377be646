/*
 * Gives a texture its pixels through a `Still`, which either holds them or decodes an image file
 * when they are first asked for. Making a texture from a file, or loading another into it, reads
 * just the header for the size. Damage further on in the file therefore shows only at decoding, as
 * a warning and a grey picture, and not as a failed load.
 */
#include "platform/render/texture.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/picture/pictures.h"
#include "platform/render/image_file.h"
#include "platform/render/image_header.h"

namespace platform {
namespace {
class Plain final : public Still {
 public:
  explicit Plain(Pixels pixels) : pixels(std::move(pixels)) {}
  const Pixels& GetPixels() override { return pixels; }

 private:
  const Pixels pixels;
};

class ImageFile final : public Still {
 public:
  ImageFile(Texture& texture, SharedBytes file) : texture(texture), file(std::move(file)) {}

  const Pixels& GetPixels() override {
    // The file is emptied by the first decoding, so later calls go straight to the pixels.
    if (!file.view.empty()) Decode();
    return pixels;
  }

 private:
  void Decode() {
    Pictures::Instance().Count(&PictureWork::images);
    // Taken out before the attempt, so that a damaged image is tried and logged once, and its
    // bytes are let go when this call ends.
    const SharedBytes bytes = std::exchange(file, {});
    try {
      pixels = DecodeImage(bytes.view);
    } catch (const std::exception& error) {
      // The texture may have been destroyed while its picture is still in use.
      const std::string name = texture ? texture->name : "";
      EngineLog::Warning(fmt::format("the image {:?} is shown grey: {}", name, error.what()));
      // One pixel stands for the whole image; the texture keeps the width and height from the
      // header.
      pixels = Pixels(1, 1, {0.5f, 0.5f, 0.5f});
    }
  }

  const Ref<Texture> texture;  // for its name
  SharedBytes file;            // until it is decoded
  Pixels pixels;
};
}  // namespace

std::shared_ptr<Still> Still::Of(Pixels pixels) { return std::make_shared<Plain>(std::move(pixels)); }

Texture::Texture(int width, int height, TextureKind kind)
    : Asset(""), width(width), height(height), kind(kind) {
  // Sets an empty picture, so that `still` is not null even before somebody gives pixels.
  SetPixels({});
}

Ref<Texture> Texture::Create(int width, int height, TextureKind kind) {
  if (width <= 0 || height <= 0) throw Error("a texture cannot be {} x {}", width, height);
  return Store(std::unique_ptr<Texture>(new Texture(width, height, kind)));
}

Ref<Texture> Texture::FromDescription(const TextureDescription& description) {
  const Ref<Texture> texture = Create(description.width, description.height, description.kind);
  // A single pixel is enough for one colour: a 64 x 32 description keeps that size in `width` and
  // `height`, but stores 1 x 1.
  texture->SetPixels({1, 1, description.color});
  return texture;
}

Ref<Texture> Texture::FromImage(SharedBytes file) {
  const std::optional<ImageSize> size = ReadImageSize(file.view);
  if (!size) return nullptr;
  const Ref<Texture> texture = Create(size->width, size->height);
  texture->still = std::make_shared<ImageFile>(*texture, std::move(file));
  return texture;
}

bool Texture::LoadImage(SharedBytes file) {
  const std::optional<ImageSize> size = ReadImageSize(file.view);
  // Checked before any member changes, so a bad header leaves the old size and picture together.
  if (!size) return false;
  width = size->width;
  height = size->height;
  still = std::make_shared<ImageFile>(*this, std::move(file));
  return true;
}

void Texture::SetPixels(Pixels pixels) { still = Still::Of(std::move(pixels)); }
}  // namespace platform

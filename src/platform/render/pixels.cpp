#include "platform/render/pixels.h"

#include <fmt/format.h>
#include <png.h>

#include <array>
#include <cstdint>

#include "platform/core/error.h"
#include "platform/math/scalar.h"

namespace platform {
namespace {
std::array<uint8_t, 4> ToBytes(Color color) {
  const auto toByte = [](float part) { return static_cast<uint8_t>(Clamp01(part) * 255 + 0.5f); };
  return {toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)};
}
}  // namespace

void Pixels::LayOver(int x, int y, Color color) {
  Color& pixel = At(x, y);
  const float below = pixel.a * (1 - color.a), alpha = color.a + below;
  const float share = alpha > 0 ? color.a / alpha : 1;
  pixel = {std::lerp(pixel.r, color.r, share), std::lerp(pixel.g, color.g, share),
           std::lerp(pixel.b, color.b, share), alpha};
}

Pixels Pixels::ShrinkTo(int newWidth, int newHeight) const {
  Pixels shrunk(newWidth, newHeight);
  std::vector<float> counts(shrunk.all.size());
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const size_t place = static_cast<size_t>(y * newHeight / height) * newWidth + x * newWidth / width;
      shrunk.all[place] += At(x, y);
      ++counts[place];
    }
  }
  for (size_t i = 0; i < counts.size(); ++i) shrunk.all[i] /= counts[i];
  return shrunk;
}

std::string Pixels::ToPng() const {
  std::vector<uint8_t> samples;
  samples.reserve(4 * all.size());
  for (const Color color : all) {
    for (const uint8_t sample : ToBytes(color)) samples.push_back(sample);
  }
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.format = PNG_FORMAT_RGBA;
  image.width = width;
  image.height = height;
  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
  size_t size = bytes.size();
  const int rowStep = -4 * width;  // the rows of a file come from the top
  if (!png_image_write_to_memory(&image, bytes.data(), &size, false, samples.data(), rowStep, nullptr))
    throw Error("cannot make a PNG of {} x {}: {}", width, height, image.message);
  bytes.resize(size);
  return bytes;
}

std::string Pixels::ToText() const {
  std::string text;
  for (int y = height - 1; y > 0; y -= 2) {
    for (int x = 0; x < width; ++x) {
      const auto [r, g, b, a] = ToBytes(At(x, y));
      const auto [lowR, lowG, lowB, lowA] = ToBytes(At(x, y - 1));
      text += fmt::format("\x1B[38;2;{};{};{};48;2;{};{};{}m\u2580", r, g, b, lowR, lowG, lowB);
    }
    text += "\x1B[0m\n";
  }
  return text;
}
}  // namespace platform

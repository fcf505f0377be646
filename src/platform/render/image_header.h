#pragma once

#include <optional>
#include <string_view>

namespace platform {
struct ImageSize {
  static constexpr int LongestSide = 16384;

  int width = 0;  // pixels
  int height = 0;
};

// From the header of a PNG or JPEG file; the pixels are not looked at. Nothing if the bytes are of another
// kind, the header is cut short, or a side is 0 or beyond the longest.
std::optional<ImageSize> ReadImageSize(std::string_view bytes);
}  // namespace platform

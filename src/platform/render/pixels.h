#pragma once

#include <string>
#include <vector>

#include "platform/math/color.h"

namespace platform {
// An image in memory, row by row from the bottom. Colours may lie above 1, and are not multiplied by alpha.
struct Pixels {
  Pixels() = default;
  Pixels(int width, int height, Color color = Color::Clear)
      : width(width), height(height), all(static_cast<size_t>(width) * height, color) {}

  Color& At(int x, int y) { return all.at(static_cast<size_t>(y) * width + x); }
  Color At(int x, int y) const { return all.at(static_cast<size_t>(y) * width + x); }

  // Paints the colour over what is there, as solid as its alpha says.
  void LayOver(int x, int y, Color color);

  // A smaller picture: each pixel is the mean of those in its place. Neither side may grow.
  Pixels ShrinkTo(int newWidth, int newHeight) const;
  // The bytes of a file.
  std::string ToPng() const;
  // For a terminal with colours. Each character shows two pixels, one over the other.
  std::string ToText() const;

  int width = 0;
  int height = 0;
  std::vector<Color> all;
};
}  // namespace platform

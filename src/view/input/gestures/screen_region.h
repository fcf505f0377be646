#pragma once

#include "engine/core/utilities/screen_utils.h"

namespace view {
// A part of the screen, in fractions of its size.
struct ScreenRegion {
  bool Contains(platform::Vector2 pixel) const {
    const auto [width, height] = ScreenUtils::GetSize();
    return pixel.x >= left * width && pixel.x <= right * width && pixel.y >= bottom * height &&
           pixel.y <= top * height;
  }

  float top = 1, right = 1, bottom = 0, left = 0;
};
}  // namespace view

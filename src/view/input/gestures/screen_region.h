#pragma once

#include "view/input/screen_util.h"

namespace view {
// A part of the screen, in fractions of its size.
struct ScreenRegion {
  bool Contains(platform::Vector2 pixel) const {
    const auto width = static_cast<float>(ScreenUtil::ScreenWidth());
    const auto height = static_cast<float>(ScreenUtil::ScreenHeight());
    return pixel.x >= left * width && pixel.x <= right * width && pixel.y >= bottom * height &&
           pixel.y <= top * height;
  }

  float top = 1, right = 1, bottom = 0, left = 0;
};
}  // namespace view

#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/math/color.h"
#include "platform/math/rect.h"
#include "platform/render/sprite.h"

namespace platform {
enum class FontStyle { Normal, Bold, Italic, BoldItalic };  // the last is both bits

// A character or a picture as it is drawn. Its cell lies in the plane of the label's rectangle, and is as
// high as the font.
struct Letter {
  static constexpr char32_t FirstWide = U'\u2E80';  // from here on cells are square, before it half as wide
  static constexpr char32_t Picture = U'\uFFFC';
  static constexpr char32_t Blank = U'\u3000';  // a wide one
  static constexpr float Baseline = 0.12f;      // above the lower side of the cell, in parts of its height

  char32_t character = 0;
  Rect cell;
  FontStyle style = FontStyle::Normal;
  Color color;
  Ref<Sprite> picture{};  // of the character `Picture`
  bool isRoom = false;    // a blank, over which somebody else draws a picture
  int32_t link = -1;      // the number of the link to which it belongs
  size_t place = 0;       // of its first byte in the text
};
}  // namespace platform

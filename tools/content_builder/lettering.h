#pragma once

#include <string_view>

#include "platform/picture/typeface.h"
#include "platform/render/pixels.h"
#include "platform/text/label.h"

namespace builder {
// Large letters over the upper part of a picture, unless it is said otherwise. Both lengths are fractions of
// its height.
struct Lettering {
  platform::Color color;
  float size = 0.08f;
  float baseline = 0.8f;  // from the foot
  platform::FontStyle style = platform::FontStyle::Normal;
};

// Writes a line in the middle. Without the font it writes nothing.
void WriteTitle(std::string_view title, const Lettering& lettering, platform::Pixels& picture);

// The rims of a word of such letters around its middle. Without the font there are none.
platform::Typeface::Rims OutlineWord(std::string_view word, float size);
}  // namespace builder

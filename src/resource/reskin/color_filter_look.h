#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/picture/look.h"

namespace resource {
// The shader of the colour filter, and its values.
struct ColorFilterShader : foundation::Names<ColorFilterShader> {
  const std::string VestPostEffect = Text(113);
  const std::string time = Text(114);        // dots that pass in a second
  const std::string dotSize = Text(115);     // pixels; at 1 and below there are no dots
  const std::string color = Text(116);       // a tint, as strong as its alpha tells
  const std::string hue = Text(117);         // degrees by which it turns: 120 makes red things green
  const std::string saturation = Text(118);  // a factor
  const std::string value = Text(119);       // likewise, of the brightness
};

// The picture in other colours, and as if it were printed in fine dots.
platform::Look ColorFilterLook(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace resource

#pragma once

#include <string_view>

#include "platform/render/pixels.h"

namespace builder {
// Writes a line in large letters over the upper part of a picture. Without the font it writes nothing.
void WriteTitle(std::string_view title, platform::Color color, platform::Pixels& picture);
}  // namespace builder

#pragma once

#include <string>

#include "platform/data/value.h"

namespace builder {
// The bundle of a folder of sprites, which are drawn as drawing.h tells and share a texture. Each is
// described by its name, and may have a border:
//   {"Frame": {"width": 48, "height": 48, "border": [16, 16, 16, 16], "drawing": ["box 48 48 12 soot"]}}
std::string DrawSpriteSheet(const platform::Map& sprites);
}  // namespace builder

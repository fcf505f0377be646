#pragma once

#include <string>
#include <string_view>

#include "platform/data/value.h"

namespace builder {
// The bundle of a folder of sprites, which are drawn as drawing.h tells and lie in one texture of that name.
// Each sprite may have a border, and is described by its name:
//   {"Frame": {"width": 48, "height": 48, "border": [16, 16, 16, 16], "drawing": ["box 48 48 12 soot"]}}
std::string DrawSpriteSheet(const platform::Map& sprites, std::string_view name);
}  // namespace builder

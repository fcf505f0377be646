#pragma once

#include <string>
#include <string_view>

#include "platform/data/value.h"

namespace builder {
constexpr std::string_view SpriteAssetName = "SpriteAsset";

// The bundle of a folder of sprites, which are drawn as drawing.h tells and share a texture. Each is
// described by its name, and may have a border:
//   {"Frame": {"width": 48, "height": 48, "border": [16, 16, 16, 16], "drawing": ["box 48 48 12 soot"]}}
// The bundle also has a sprite asset with all of them, `SpriteAssetName`, for texts.
std::string DrawSpriteSheet(const platform::Map& sprites);

// The same for an atlas, whose sprites the client finds by their names alone. What is clear around them is
// cut off. The table gets a row for each, {object, x, y, width, height, frame width, frame height}: where its
// upper left corner lies in the whole frame, counted from that of the frame, and the two sizes.
std::string DrawAtlas(const platform::Map& sprites, const std::string& object, platform::Map& table);
// The object that leads to the sprites of the folder at that path.
platform::Map DescribeAtlasObject(const std::string& folder);
}  // namespace builder

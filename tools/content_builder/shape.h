#pragma once

#include <string>
#include <string_view>

#include "platform/math/color.h"

// A node of a description may have a "shape": a list of lines, each a solid with its place and its colour.
//
//   {"name": "Tree", "shape": ["cone 0.3 0.8 0.3 0.7 bark", "at 0 0.7 0 cone 1.8 2.4 1.8 leaf"]}
//
//   box, ball, cone   a solid with its width, height and depth in metres. A ball lies around its place. The
//                     others stand on it, or hang from it if the height is negative; a fourth number is the
//                     width of their top, as a share of the foot: if left out, 1 for a box and 0 for a cone
//   lathe             a turned solid: pairs of radius and height, from below
//   at                its place in the node: x, y and z
//   turn              its angles, in the order of a placement's; a single one is the pitch
//   a colour          one of the names in content/assets/palette.json
//
// Solids that lie in one plane flicker where they meet: keep them a centimetre apart.
namespace builder {
constexpr const char* PalettePath = "assets/palette.json";

// Takes the colours that shapes may name, a JSON object of texts such as "#7FA05A".
void UsePalette(const std::string& json);
// Raises for a name that the palette lacks.
platform::Color PaletteColor(std::string_view name);

// The same description, with a `MeshRenderer` for each shape, unless the node has one or a
// `SkinnedMeshRenderer`. The material is a plain lit one if that names no others. Raises for a line with an
// unknown word or a wrong count of numbers.
std::string WithMeshes(const std::string& description);
}  // namespace builder

#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "platform/data/value.h"
#include "platform/math/color.h"

// A node of a description may have a "shape": a list of lines, each a solid with its place and its colour, or
// a bone, or both.
//
//   {"name": "Duck", "shape": ["bone_root at 0 0.2 0 ball 0.3 0.2 0.4 white",
//                              "on bone_root at 0 0.1 0.2 ball 0.16 0.16 0.16 green",
//                              "wing_left on bone_root at -0.15 0 0 ball 0.05 0.1 0.25 grey"]}
//
//   box, ball, cone   a solid with its width, height and depth in metres. A ball lies around its place. The
//                     others stand on it, or hang from it if the height is negative; a fourth number is the
//                     width of their top, as a share of the foot: if left out, 1 for a box and 0 for a cone
//   lathe             a turned solid: pairs of radius and height, from below
//   at                its place: x, y and z
//   turn              its angles, in the order of a placement's; a single one is the pitch
//   a colour          one of the names in content/assets/palette.json
//   a name            at the start: a bone, with the place and the angles of the line, to which its solid
//                     belongs
//   on                and a bone: what the bone or the solid hangs on, and from where its place counts
//   "_left"           in the name of a bone: its mirror image, "_right", comes by itself, with all that hangs
//                     on it
//   like              and a path, as a whole line: all lines of the shape of that template, or of an object
//                     in it: "like Characters/People.prefab/body"
//
// Bones become objects below the root, and all shapes of a template share them: a bone without "on" has its
// place there. Solids that lie in one plane flicker where they meet: keep them a centimetre apart.
//
// A node may also be "like" a template, whose meshes it shares:
//
//   {"like": "Scenery/Tree.prefab", "placement": {"position": [3, 0, 1]}}
//
// What it has itself replaces what the template has, its shape and its components as a whole; only children
// are added to those. Fields that name other objects are taken as they are, so they count from the new root.
// A template with bones is left to the client.
namespace builder {
constexpr const char* PalettePath = "assets/palette.json";

// Takes the colours that shapes may name, a JSON object of texts such as "#7FA05A".
void UsePalette(const std::string& json);
// Raises for a name that the palette lacks.
platform::Color PaletteColor(std::string_view name);

// Gives a node of the templates that exist: "Scenery/Rocks.prefab", or "Scenery/Rocks.prefab/Big/Top". Raises
// if there is none.
using Nodes = std::function<const platform::Map&(std::string_view path)>;

// The same description, with a renderer for each shape: a `SkinnedMeshRenderer` if it has to do with bones,
// else a `MeshRenderer`, unless the node has one. The material is a plain lit one if that names no others.
// What has no "layer", such as a bone, is on that of its parent. Raises for a line that it can't read, and
// quotes it.
platform::Map WithMeshes(const platform::Map& description, const Nodes& nodes = {});
// Whether the shape of that node has to do with bones.
bool HasBones(const platform::Map& node, const Nodes& nodes);
// Adds the names of all objects that the node describes, its bones included.
void ListNames(const platform::Map& node, const Nodes& nodes, std::set<std::string>& names);
}  // namespace builder

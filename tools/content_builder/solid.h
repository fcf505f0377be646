#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/value.h"
#include "platform/math/matrix.h"
#include "platform/render/mesh.h"

namespace builder {
// A box, ball, cone or lathe (shape.h) of those sizes, at its place.
platform::Geometry MakeSolid(std::string_view kind, const std::vector<float>& sizes,
                             const platform::Matrix& place, platform::Color color);
// The solid's mirror image, left for right.
platform::Geometry Mirrored(platform::Geometry solid);

// Gives a `MeshDescription`: a mesh of one part for each bone, or of a single rigid one. Equal vertices of a
// part become one.
platform::Map DescribeMesh(const std::string& name, const std::vector<platform::Geometry>& parts,
                           bool followsBones);
}  // namespace builder

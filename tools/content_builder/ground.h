#pragma once

#include <string>

namespace builder {
// The grids of a scene, from one drawing of its ground with a letter for each square metre:
//   origin 0 0
//   ^^^^^
//   ^.++#
//   ~.++#
// Up is north, and the origin is the world's x and z of the lower left letter. "." is ground, "+" safe
// ground, "#" whatever one can only fly over, "*" the same on safe ground, "~" water, and "^" stops fliers,
// too. Raises for any other letter and for lines of different lengths.
std::string WalkGridFile(const std::string& drawing);
std::string SafeAreaFile(const std::string& drawing);
}  // namespace builder

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/core/error.h"
#include "platform/math/vector.h"
#include "tools/content_builder/shape.h"

namespace builder {
// What a line of a shape says. A text is empty if the line has none.
struct ShapeLine {
  std::string place;  // for errors: the line itself, after that of the node which takes it over
  std::string bone, on;
  platform::Vector3 position, angles;
  std::string solid;
  std::vector<float> sizes;
  std::optional<platform::Color> color;
};

// So many templates may be like one another in a row. More than that is taken for a circle.
constexpr int DeepestLikeness = 20;

// Raises for a line that says nothing, whatever bones there are.
void CheckShape(const platform::Map& node);
// The lines of a node's shape, and those that it takes over.
std::vector<ShapeLine> ReadShape(const platform::Map& node, const Nodes& nodes);
bool HaveBones(const std::vector<ShapeLine>& lines);
// The bone's name with left for right, or the same name if it has no mirror image.
std::string MirroredName(const std::string& bone);

// Names that place in whatever it raises.
template <class Use> auto WithPlace(const std::string& place, const Use& use) try {
  return use();
} catch (const platform::Error& error) {
  throw platform::Error("{}: {}", place, error.what());
}
}  // namespace builder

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
  std::string text;  // as the node itself has it
  std::string bone, on;
  platform::Vector3 position, angles;
  std::string solid;
  std::vector<float> sizes;
  std::optional<platform::Color> color;
};

// So many templates may be like one another in a row. Who needs more is like itself.
constexpr int DeepestLikeness = 20;

// The lines of a node's shape, and those that it takes over.
std::vector<ShapeLine> ReadShape(const platform::Map& node, const Nodes& nodes);
bool HaveBones(const std::vector<ShapeLine>& lines);
// The same for a bone that has no mirror image.
std::string MirroredName(const std::string& bone);

// Names the line in whatever it raises.
template <class Use> auto WithLine(const std::string& text, const Use& use) try {
  return use();
} catch (const platform::Error& error) {
  throw platform::Error("\"{}\": {}", text, error.what());
}
}  // namespace builder

#pragma once

#include <utility>
#include <vector>

namespace platform {
// The pairs of layers whose objects pass through each other and do not notice each other. Queries hit them
// all the same. The order within a pair does not matter, and a layer can be paired with itself.
class IgnoredLayerPairs {
 public:
  static void Set(int layer, int other, bool ignored);
  static bool Contains(int layer, int other);
  // Rising, the lower layer of each first.
  static std::vector<std::pair<int, int>> List();
};
}  // namespace platform

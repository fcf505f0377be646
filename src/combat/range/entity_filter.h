#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/matrix.h"

// Finds the creatures that touch a shape, by their hit volumes. It doesn't ask whose side they are on.
struct EntityFilter {
  // Upright, on the origin of `source`. In metres. `found` is replaced, in the order of the world.
  static void GetEntitiesInCylinderRange(std::vector<uint32_t>& found, const platform::Matrix& source,
                                         float radius, float height);
};

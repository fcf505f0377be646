#pragma once

#include <cstdint>

#include "platform/math/color.h"
#include "platform/render/pixels.h"

namespace builder {
// Hills at nightfall, under a moon: calm and dark at the top and at the foot, where texts stand.
struct Landscape {
  platform::Pixels Draw(int width, int height) const;

  platform::Color sky{0.2f, 0.2f, 0.2f};
  platform::Color haze{0.5f, 0.5f, 0.5f};    // at the horizon, and between the hills
  platform::Color ground{0.1f, 0.1f, 0.1f};  // nearby
  uint64_t seed = 0;                         // for the moon, the hills and their trees
  bool hasCamp = false;
};
}  // namespace builder

#pragma once

#include <cstdint>

#include "platform/core/singleton.h"

namespace platform {
// How fine the picture is to be. These are only kept: pictures show all there is. Main thread only.
struct Quality {
  static Quality& Instance() { return Singleton<Quality>(); }

  float detailBias = 1;         // above 1, detailed models are used from farther away
  int32_t pixelLightCount = 4;  // for each object
  int32_t antiAliasing = 0;     // samples for each pixel; 0 is off
};
}  // namespace platform

#pragma once

#include "platform/core/singleton.h"
#include "platform/math/color.h"
#include "platform/math/vector.h"

namespace platform {
// The light and the air of the scene, as all cameras see them. At first it is plain daylight, without fog.
struct SceneLook {
  static SceneLook& Instance() { return Singleton<SceneLook>(); }

  Color ambientLight{0.56f, 0.57f, 0.62f};
  Color sunlight{0.64f, 0.6f, 0.5f};
  Vector3 towardSun{0.55f, 0.7f, -0.45f};

  bool hasFog = false;
  Color fogColor{0.62f, 0.66f, 0.78f};
  float fogStart = 0;  // metres from the camera; at its end nothing else is seen
  float fogEnd = 300;
};
}  // namespace platform

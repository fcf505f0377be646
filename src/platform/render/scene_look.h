#pragma once

#include <vector>

#include "platform/core/singleton.h"
#include "platform/math/color.h"
#include "platform/math/vector.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"

namespace platform {
// The light that rests on what does not move: its colours, and where it comes from. Either may be missing.
struct Lightmap {
  Ref<Texture> color;
  Ref<Texture> direction;
};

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

  Ref<Material> sky = nullptr;           // behind all things, for cameras that clear to the sky
  std::vector<Lightmap> lightmaps = {};  // renderers name theirs by its place here. Pictures do without
};
}  // namespace platform

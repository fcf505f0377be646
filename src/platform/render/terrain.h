#pragma once

#include <cstdint>
#include <vector>

#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/scene/component.h"

namespace platform {
// One of the grounds that a terrain is painted with.
struct TerrainLayer {
  Ref<Texture> texture;
  Ref<Texture> normalMap;
  Vector2 tileSize{1, 1};  // metres
  Vector2 tileOffset{};
  float metallic = 0;
  float smoothness = 0;
};

// A ground with heights. So far it only knows its layers, and nobody sees it.
class Terrain final : public Component {
 public:
  std::vector<TerrainLayer> layers;
  Ref<Material> material;      // null for the usual one
  int32_t lightmapIndex = -1;  // none
  Vector4 lightmapScaleOffset{1, 1, 0, 0};
};
}  // namespace platform

#pragma once

#include <cstdint>
#include <vector>

#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/texture.h"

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

// A round hill, in metres as seen from its terrain.
struct Hill {
  float x = 0, z = 0;
  float width = 10, height = 1;
};

// A flat ground with hills on it. Where they meet, their heights add up.
class Terrain final : public Component {
 public:
  float HeightAt(float x, float z) const;
  // Like a renderer's. Only pictures ask.
  Figure GetFigure() const;

  Vector2 size{100, 100};  // metres, its place in the middle
  std::vector<Hill> hills;
  std::vector<TerrainLayer> layers;  // pictures show the first
  Ref<Material> material;
  int32_t lightmapIndex = -1;  // none
  Vector4 lightmapScaleOffset{1, 1, 0, 0};
};
}  // namespace platform

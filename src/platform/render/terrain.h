#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "platform/core/event.h"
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

class Terrain;

// The terrains that go on where one ends. Any may be missing.
struct TerrainNeighbors {
  Ref<Terrain> left, top, right, bottom;
};

// A flat ground with hills on it. Where they meet, their heights add up.
class Terrain final : public Component {
 public:
  Vector2 GetSize() const { return size; }  // metres, its place in the middle
  const std::vector<Hill>& GetHills() const { return hills; }
  void SetSize(Vector2 newSize);
  void SetHills(std::vector<Hill> newHills);
  Event<> reshaped;  // its size or its hills have changed

  // The height of the ground that one sees and that casts hit: the hills at its 101 x 101 points, and flat
  // between them.
  float HeightAt(float x, float z) const;
  // Null without a size. It is the same until the terrain is reshaped.
  std::shared_ptr<const Geometry> GetGround() const;
  // Like a renderer's. Only pictures ask.
  Figure GetFigure() const;

  std::vector<TerrainLayer> layers;  // pictures show the first
  Ref<Material> material;
  int32_t lightmapIndex = -1;  // none
  Vector4 lightmapScaleOffset{1, 1, 0, 0};
  TerrainNeighbors neighbors;  // stored only

 private:
  bool HasSize() const { return size.x > 0 && size.y > 0; }

  Vector2 size{100, 100};
  std::vector<Hill> hills;
  mutable std::shared_ptr<const Geometry> ground;
};
}  // namespace platform

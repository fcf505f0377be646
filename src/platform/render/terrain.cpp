#include "platform/render/terrain.h"

#include <utility>

#include "platform/math/scalar.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {
// From 0 at the foot of a hill to 1 at its top.
float NearnessTo(const Hill& hill, Vector2 offset) {
  return hill.width > 0 ? Clamp01(1 - Length(offset) / (hill.width / 2)) : 0;
}
}  // namespace

void Terrain::SetSize(Vector2 newSize) {
  size = newSize;
  ground.reset();
  reshaped.Raise();
}

void Terrain::SetHills(std::vector<Hill> newHills) {
  hills = std::move(newHills);
  ground.reset();
  reshaped.Raise();
}

float Terrain::HeightAt(float x, float z) const {
  float height = 0;
  for (const Hill& hill : hills) {
    const float near = NearnessTo(hill, {x - hill.x, z - hill.z});
    height += hill.height * near * near * (3 - 2 * near);
  }
  return height;
}

Vector2 Terrain::SlopeAt(float x, float z) const {
  Vector2 slope;
  for (const Hill& hill : hills) {
    const Vector2 offset{x - hill.x, z - hill.z};
    const float near = NearnessTo(hill, offset);
    if (near > 0) slope -= Unit(offset) * (hill.height * 6 * near * (1 - near) / (hill.width / 2));
  }
  return slope;
}

std::shared_ptr<const Geometry> Terrain::GetGround() const {
  if (ground || !(size.x > 0 && size.y > 0)) return ground;
  constexpr int Cells = 100;  // to each side
  const Vector2 cell = size / Cells;
  const auto made = std::make_shared<Geometry>();
  for (int row = 0; row <= Cells; ++row) {
    for (int column = 0; column <= Cells; ++column) {
      const float x = (column - Cells / 2) * cell.x, z = (row - Cells / 2) * cell.y;
      const Vector2 slope = SlopeAt(x, z);
      made->vertices.push_back({{x, HeightAt(x, z), z}, Unit(Vector3{-slope.x, 1, -slope.y}), {}});
    }
  }
  for (uint32_t row = 0; row < Cells; ++row) {
    for (uint32_t column = 0; column < Cells; ++column) {
      const uint32_t here = row * (Cells + 1) + column, beyond = here + Cells + 1;
      made->triangles.push_back({here, beyond, beyond + 1});
      made->triangles.push_back({here, beyond + 1, here + 1});
    }
  }
  return ground = made;
}

Figure Terrain::GetFigure() const {
  if (!GetGround()) return {};
  const TerrainLayer layer = layers.empty() ? TerrainLayer() : layers.front();
  const auto painted = std::make_shared<Geometry>(*GetGround());
  for (Vertex& vertex : painted->vertices) {
    const Vector3 place = vertex.position;
    vertex.texturePoint = Vector2{place.x / layer.tileSize.x, place.z / layer.tileSize.y} + layer.tileOffset;
  }
  return {painted, GetTransform().GetLocalToWorld()};
}
}  // namespace platform

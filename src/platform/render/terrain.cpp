#include "platform/render/terrain.h"

#include "platform/scene/transform.h"

namespace platform {
float Terrain::HeightAt(float x, float z) const {
  float height = 0;
  for (const Hill& hill : hills) {
    if (hill.width <= 0) continue;
    const float near = Clamp01(1 - Length(Vector2{x - hill.x, z - hill.z}) / (hill.width / 2));
    height += hill.height * near * near * (3 - 2 * near);
  }
  return height;
}

Figure Terrain::GetFigure() const {
  if (size.x <= 0 || size.y <= 0) return {};
  constexpr int Cells = 100;  // to each side
  const Vector2 cell = size / Cells;
  const TerrainLayer layer = layers.empty() ? TerrainLayer() : layers.front();
  const auto ground = std::make_shared<Geometry>();
  for (int row = 0; row <= Cells; ++row) {
    for (int column = 0; column <= Cells; ++column) {
      const float x = (column - Cells / 2) * cell.x, z = (row - Cells / 2) * cell.y;
      const auto slope = [&](float alongX, float alongZ) {
        return (HeightAt(x - alongX, z - alongZ) - HeightAt(x + alongX, z + alongZ)) / 2;
      };
      const Vector3 normal = Unit(Vector3{slope(cell.x, 0) / cell.x, 1, slope(0, cell.y) / cell.y});
      const Vector2 tile{x / layer.tileSize.x, z / layer.tileSize.y};
      ground->vertices.push_back({{x, HeightAt(x, z), z}, normal, tile + layer.tileOffset});
    }
  }
  for (uint32_t row = 0; row < Cells; ++row) {
    for (uint32_t column = 0; column < Cells; ++column) {
      const uint32_t here = row * (Cells + 1) + column, beyond = here + Cells + 1;
      ground->triangles.push_back({here, beyond, beyond + 1});
      ground->triangles.push_back({here, beyond + 1, here + 1});
    }
  }
  return {ground, GetTransform().GetLocalToWorld()};
}
}  // namespace platform

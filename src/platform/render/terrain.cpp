/*
 * Works out ground heights from a list of round hills and builds a grid of triangles from them,
 * centred on the terrain's place. The setters drop the kept grid, `GetGround` builds it again when
 * next asked, and `GetFigure` lays texture points over a copy. `HeightAt` needs no grid: it
 * samples the same hills at the corners of one cell, so both must split their cells along the same
 * diagonal.
 */
#include "platform/render/terrain.h"

#include <cmath>
#include <utility>

#include "platform/math/scalar.h"
#include "platform/scene/transform.h"

namespace platform {
namespace {
constexpr int Cells = 100;  // to each side

// `near` runs from 1 in the middle of a hill to 0 at its rim, and the curve is level at both ends,
// so hills join the flat ground without a crease. With width 10 and height 1, a place 2.5 m from
// the middle has `near` 0.5 and gets 0.25 * 2 = 0.5 m.
float HeightOf(const std::vector<Hill>& hills, Vector2 place) {
  float height = 0;
  for (const Hill& hill : hills) {
    if (hill.width <= 0) continue;
    const float near = Clamp01(1 - Length(place - Vector2{hill.x, hill.z}) / (hill.width / 2));
    height += hill.height * near * near * (3 - 2 * near);
  }
  return height;
}
}  // namespace

void Terrain::SetSize(Vector2 newSize) {
  size = newSize;
  // Dropped before the event, so that a listener that asks for the ground gets the new one.
  ground.reset();
  reshaped.Raise();
}

void Terrain::SetHills(std::vector<Hill> newHills) {
  hills = std::move(newHills);
  ground.reset();
  reshaped.Raise();
}

float Terrain::HeightAt(float x, float z) const {
  if (!HasSize()) return 0;
  const Vector2 cell = size / Cells;
  const float column = std::floor(x / cell.x), row = std::floor(z / cell.y);
  const float across = x / cell.x - column, along = z / cell.y - row;
  const auto corner = [&](int right, int beyond) {
    return HeightOf(hills, {(column + right) * cell.x, (row + beyond) * cell.y});
  };
  // Each cell is two triangles, which meet between its first and its last corner.
  const bool isRight = across > along;
  // With `across` 0.75 and `along` 0.25, `side` is the right corner, and the result weighs first,
  // side and last by 0.25, 0.5 and 0.25.
  const float first = corner(0, 0), side = corner(isRight, !isRight), last = corner(1, 1);
  const auto [toSide, toLast] = isRight ? std::pair(across, along) : std::pair(along, across);
  return first + (side - first) * toSide + (last - side) * toLast;
}

std::shared_ptr<const Geometry> Terrain::GetGround() const {
  if (ground || !HasSize()) return ground;
  const Vector2 cell = size / Cells;
  const auto made = std::make_shared<Geometry>();
  for (int row = 0; row <= Cells; ++row) {
    for (int column = 0; column <= Cells; ++column) {
      const Vector2 place{(column - Cells / 2) * cell.x, (row - Cells / 2) * cell.y};
      // Height behind minus height ahead, over two cells, so the normal leans downhill. It asks
      // the hills, not neighbouring points, and so works at the edges, too.
      const auto slope = [&](Vector2 step) {
        return (HeightOf(hills, place - step) - HeightOf(hills, place + step)) / 2;
      };
      const Vector3 normal = Unit(Vector3{slope({cell.x, 0}) / cell.x, 1, slope({0, cell.y}) / cell.y});
      made->vertices.push_back({{place.x, HeightOf(hills, place), place.y}, normal, {}});
    }
  }
  for (uint32_t row = 0; row < Cells; ++row) {
    for (uint32_t column = 0; column < Cells; ++column) {
      // A row has 101 points, one more than cells. Row 1, column 2 gives `here` 103 and `beyond`
      // 204.
      const uint32_t here = row * (Cells + 1) + column, beyond = here + Cells + 1;
      made->triangles.push_back({here, beyond, beyond + 1});
      made->triangles.push_back({here, beyond + 1, here + 1});
    }
  }
  return ground = made;
}

Figure Terrain::GetFigure() const {
  if (!HasSize()) return {};
  const TerrainLayer layer = layers.empty() ? TerrainLayer() : layers.front();
  // A copy, since the kept ground is shared with other callers and carries no texture points.
  const auto painted = std::make_shared<Geometry>(*GetGround());
  for (Vertex& vertex : painted->vertices) {
    const Vector2 tile{vertex.position.x / layer.tileSize.x, vertex.position.z / layer.tileSize.y};
    vertex.texturePoint = tile + layer.tileOffset;
  }
  return {painted, GetTransform().GetLocalToWorld()};
}
}  // namespace platform

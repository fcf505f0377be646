#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "scene/path/ground_grid.h"
#include "scene/path/path_search.h"

// Where one can walk and fly in a scene.
class BlockMap {
 public:
  explicit BlockMap(scene::GroundGrid blocks);

  // For points in the world.
  bool IsWay(float posx, float posz, bool bFly) const;
  bool IsNotExactWay(float posx, float posz, bool bFly) const;  // or beside it
  bool IsInMap(float posx, float posz) const;

  // The first usable cell on the rings around that one, of which it looks only at the corners and the middles
  // of the edges. `farthest` is in metres.
  std::optional<scene::Cell> CheckPointAroundCanMove(scene::Cell cell, bool bFly, int32_t farthest) const;

  // Puts the points of the way into `path`, x and z by turns and in the world. It stays empty if no way leads
  // there. A start or target that is blocked or shut in moves to a better place nearby.
  void FindPath(int32_t x1, int32_t y1, int32_t x2, int32_t y2, bool bFly, std::vector<float>& path);

  const scene::GroundGrid& GetBlockMapData() const { return grid; }

 private:
  bool IsWay(scene::Cell cell, bool bFly) const;
  bool IsAroundByBlock(scene::Cell cell, bool bFly) const;
  std::optional<scene::Cell> FixPointToCanMove(scene::Cell cell, bool bFly) const;

  const scene::GroundGrid grid;
  scene::PathSearch walks{grid, false};
  std::optional<scene::PathSearch> flights;  // made for the first flight: in most scenes nobody flies
};

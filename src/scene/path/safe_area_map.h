#pragma once

#include <cstdint>
#include <utility>

#include "scene/path/ground_grid.h"

// The places of a scene where nobody is a target.
class SafeAreaMap {
 public:
  static constexpr uint8_t BLOCK_TYPE_NORMAL = 0;  // any other cell is unsafe

  explicit SafeAreaMap(scene::GroundGrid areas) : grid(std::move(areas)) {}

  bool IsSafeArea(float posx, float posz) const {
    const scene::Cell cell = grid.CellAt(posx, posz);
    return grid.Contains(cell) && grid[cell] == BLOCK_TYPE_NORMAL;
  }
  const scene::GroundGrid& GetSafeAreaMapData() const { return grid; }

 private:
  scene::GroundGrid grid;
};

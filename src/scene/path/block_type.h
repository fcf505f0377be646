#pragma once

#include <cstdint>

namespace scene {
// What a cell of a walk grid is. Any other value is like a wall.
enum BlockType : uint8_t {
  BLOCK_TYPE_NORMAL,
  BLOCK_TYPE_BLOCK,
  BLOCK_TYPE_WALL,
  BLOCK_TYPE_SIDE,
  BLOCK_TYPE_FLY,
  BLOCK_TYPE_WALL_FLY,
};

constexpr bool CanEnter(uint8_t type, bool bFly) {
  return bFly ? type != BLOCK_TYPE_BLOCK && type != BLOCK_TYPE_WALL_FLY : type == BLOCK_TYPE_NORMAL;
}
}  // namespace scene

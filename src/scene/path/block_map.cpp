/*
 * Tells where one can walk or fly on a grid of cells, and finds paths across it. World positions
 * are turned into cells first, and the tests then work on cells. FindPath moves both ends to open
 * cells with enough room around them before it searches. The searcher for flights is made at the
 * first flight and then kept.
 */
#include "scene/path/block_map.h"

#include <algorithm>
#include <utility>

#include "scene/path/block_type.h"

using scene::Cell;

namespace {
// The eight neighbours of a cell, in the order in which a better place is looked for.
constexpr Cell roundPointOffsets[] = {{0, 1}, {0, -1}, {1, 0}, {1, 1}, {1, -1}, {-1, 0}, {-1, 1}, {-1, -1}};

Cell Beside(Cell cell, Cell offset, int32_t distance = 1) {
  return {cell.x + offset.x * distance, cell.z + offset.z * distance};
}
}  // namespace

BlockMap::BlockMap(scene::GroundGrid blocks) : grid(std::move(blocks)) {}

bool BlockMap::IsWay(float posx, float posz, bool bFly) const { return IsWay(grid.CellAt(posx, posz), bFly); }

bool BlockMap::IsNotExactWay(float posx, float posz, bool bFly) const {
  const Cell cell = grid.CellAt(posx, posz);
  return IsWay(cell, bFly) || CheckPointAroundCanMove(cell, bFly, 1);
}

bool BlockMap::IsInMap(float posx, float posz) const { return grid.Contains(grid.CellAt(posx, posz)); }

// Looks along eight straight lines, nearer distances first, and not at whole rings: at distance 2
// it tests the offsets (0, 2) and (2, 2), but not (1, 2). The cell itself is not tested.
std::optional<Cell> BlockMap::CheckPointAroundCanMove(Cell cell, bool bFly, int32_t farthest) const {
  for (int32_t distance = 1; distance <= farthest; ++distance) {
    for (const Cell offset : roundPointOffsets) {
      const Cell found = Beside(cell, offset, distance);
      if (IsWay(found, bFly)) return found;
    }
  }
  return {};
}

void BlockMap::FindPath(int32_t x1, int32_t y1, int32_t x2, int32_t y2, bool bFly, std::vector<float>& path) {
  path.clear();
  const std::optional<Cell> start = FixPointToCanMove(grid.CellAt(x1, y1), bFly);
  const std::optional<Cell> target = FixPointToCanMove(grid.CellAt(x2, y2), bFly);
  if (!start || !target) return;
  if (bFly && !flights) flights.emplace(grid, true);
  for (const Cell cell : (bFly ? *flights : walks).Find(*start, *target)) {
    const platform::Vector3 point = grid.PlaceOf(cell);
    // A point adds two numbers, x and then z, so three cells give six.
    path.insert(path.end(), {point.x, point.z});
  }
}

bool BlockMap::IsWay(Cell cell, bool bFly) const {
  return grid.Contains(cell) && scene::CanEnter(grid[cell], bFly);
}

bool BlockMap::IsAroundByBlock(Cell cell, bool bFly) const {
  const auto isBlocked = [&](Cell offset) { return !IsWay(Beside(cell, offset), bFly); };
  constexpr int MostBlocked = 6;
  // So at least two neighbours must be open. Cells beyond the map count as blocked: a corner has
  // five of them and needs two of its other three open.
  return std::ranges::count_if(roundPointOffsets, isBlocked) > MostBlocked;
}

// The cell, or a better place nearby, if there is one.
std::optional<Cell> BlockMap::FixPointToCanMove(Cell cell, bool bFly) const {
  constexpr int MostMoves = 4;
  constexpr int32_t FarthestMove = 10;
  // A better cell may itself be shut in, so it is tested again, for up to four moves. Without that
  // limit, two open cells that have only each other would be swapped for ever.
  for (int moves = 0;; ++moves) {
    if (IsWay(cell, bFly) && !IsAroundByBlock(cell, bFly)) return cell;
    const std::optional<Cell> better = CheckPointAroundCanMove(cell, bFly, FarthestMove);
    if (!better || moves == MostMoves) return {};
    cell = *better;
  }
}

#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "scene/path/ground_grid.h"

namespace scene {
// Finds ways through a grid, on foot or in the air. After some searches it allocates nothing.
class PathSearch {
 public:
  // The grid must outlive it.
  PathSearch(const GroundGrid& grid, bool bFly);
  PathSearch(const PathSearch&) = delete;

  // The cells of the way, both ends included; empty if none leads there. Both ends must be cells that can be
  // entered. The next call overwrites it.
  const std::vector<Cell>& Find(Cell start, Cell target);

 private:
  // A cell that the search has seen, at its place in the order of seeing. Number 0 is nobody.
  struct Node {
    Cell cell;
    int32_t cost;   // of the way from the start, 10 for a metre
    int32_t total;  // with the estimate for the rest
    uint32_t father;
    uint32_t previous = 0, next = 0;  // the open nodes of the same total
  };
  struct NodeList {
    uint32_t first = 0, last = 0;
  };

  void NoteExits(bool bFly);
  void NumberAreas();
  void Begin();
  void See(const Node& node);
  void Expand(uint32_t number, Cell target);
  uint32_t TakeCheapest();
  void Link(uint32_t number);
  void Unlink(uint32_t number);

  const GroundGrid& grid;

  // These three have an entry for each cell.
  std::vector<uint8_t> exits;   // a bit for each step that one can take from there
  std::vector<uint16_t> areas;  // cells with a way between them have the same number
  // What this search knows of it: `closed` itself, or the number of its open node added to that. All below is
  // left from earlier searches.
  std::vector<uint32_t> marks;
  uint32_t closed = 1;

  std::vector<Node> nodes;
  std::vector<NodeList> open;      // by half their total, which is always even
  size_t lowest = 1, highest = 0;  // of those that may hold nodes
  std::vector<Cell> path;
};
}  // namespace scene

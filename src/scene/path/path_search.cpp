#include "scene/path/path_search.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <limits>

#include "scene/path/block_type.h"

namespace scene {
namespace {
struct Step {
  int32_t x, z, cost;
};
// The neighbours of a cell. Their order decides which one of many good ways is found.
constexpr Step Steps[] = {{-1, -1, 14}, {-1, 0, 10}, {-1, 1, 14}, {0, -1, 10},
                          {0, 1, 10},   {1, -1, 14}, {1, 0, 10},  {1, 1, 14}};

Cell operator+(Cell cell, const Step& step) { return {cell.x + step.x, cell.z + step.z}; }

// Twenty less for a diagonal step, though that costs only 14: so the total may fall on the way.
int32_t Estimate(Cell from, Cell target) {
  return 10 * (std::abs(from.x - target.x) + std::abs(from.z - target.z));
}

void ForEachStep(uint8_t exits, const auto& take) {
  for (uint32_t left = exits; left; left &= left - 1) take(Steps[std::countr_zero(left)]);
}

void ForEachCell(const GroundGrid& grid, const auto& take) {
  const Cell size = grid.GetSize();
  for (Cell cell; cell.x < size.x; ++cell.x) {
    for (cell.z = 0; cell.z < size.z; ++cell.z) take(cell);
  }
}
}  // namespace

PathSearch::PathSearch(const GroundGrid& grid, bool bFly)
    : grid(grid), exits(grid.CountCells()), areas(grid.CountCells()), marks(grid.CountCells()) {
  NoteExits(bFly);
  NumberAreas();
}

void PathSearch::NoteExits(bool bFly) {
  const ptrdiff_t line = grid.GetSize().z + 2;  // with a closed border
  std::vector<uint8_t> isFree((grid.GetSize().x + 2) * line);
  const auto placeOf = [&](Cell cell) { return &isFree[(cell.x + 1) * line + cell.z + 1]; };
  ForEachCell(grid, [&](Cell cell) { *placeOf(cell) = CanEnter(grid[cell], bFly); });
  ForEachCell(grid, [&](Cell cell) {
    const uint8_t* place = placeOf(cell);
    if (!*place) return;
    uint8_t& steps = exits[grid.IndexOf(cell)];
    for (size_t i = 0; i < std::size(Steps); ++i) steps |= place[Steps[i].x * line + Steps[i].z] << i;
  });
}

// Each cell takes the name of those before it. Where two names meet, one gets the meaning of the other. The
// numbers are shorter than the names: if two areas share one, the search itself finds that no way leads over.
void PathSearch::NumberAreas() {
  constexpr uint8_t StepsBack = 0b1111, StepWest = 0b0010;
  std::vector<uint32_t> names(grid.CountCells()), meanings{0};
  const auto find = [&](uint32_t name) {
    while (meanings[name] != name) name = meanings[name] = meanings[meanings[name]];
    return name;
  };
  ForEachCell(grid, [&](Cell cell) {
    const uint8_t steps = exits[grid.IndexOf(cell)];
    uint32_t& name = names[grid.IndexOf(cell)];
    // The cell in the west hangs together with the other three.
    ForEachStep(steps & StepWest ? StepWest : steps & StepsBack, [&](const Step& step) {
      const uint32_t other = find(names[grid.IndexOf(cell + step)]);
      if (name) meanings[name] = other;
      name = other;
    });
    if (!steps || name) return;
    name = static_cast<uint32_t>(meanings.size());
    meanings.push_back(name);
  });
  std::ranges::transform(names, areas.begin(), find);
}

const std::vector<Cell>& PathSearch::Find(Cell start, Cell target) {
  path.clear();
  if (areas[grid.IndexOf(start)] != areas[grid.IndexOf(target)]) return path;

  Begin();
  See({start, 0, Estimate(start, target), 0});
  const uint32_t& targetMark = marks[grid.IndexOf(target)];
  // The search ends when the target is first seen, by whatever way that was.
  while (targetMark < closed) {
    const uint32_t cheapest = TakeCheapest();
    if (!cheapest) return path;
    Expand(cheapest, target);
  }
  for (uint32_t number = targetMark - closed; number; number = nodes[number].father)
    path.push_back(nodes[number].cell);
  std::ranges::reverse(path);
  return path;
}

void PathSearch::Begin() {
  closed += nodes.size();
  if (std::numeric_limits<uint32_t>::max() - closed <= marks.size()) {
    std::ranges::fill(marks, 0);
    closed = 1;
  }
  nodes.assign(1, {});
  for (; lowest <= highest; ++lowest) open[lowest] = {};
  lowest = open.size();
  highest = 0;
}

void PathSearch::See(const Node& node) {
  const auto number = static_cast<uint32_t>(nodes.size());
  marks[grid.IndexOf(node.cell)] = closed + number;
  nodes.push_back(node);
  Link(number);
}

void PathSearch::Expand(uint32_t number, Cell target) {
  const Node father = nodes[number];
  ForEachStep(exits[grid.IndexOf(father.cell)], [&](const Step& step) {
    const Cell cell = father.cell + step;
    const int32_t cost = father.cost + step.cost;
    const uint32_t mark = marks[grid.IndexOf(cell)];
    if (mark == closed) return;
    if (mark < closed) return See({cell, cost, cost + Estimate(cell, target), number});

    Node& known = nodes[mark - closed];
    if (cost >= known.cost) return;
    Unlink(mark - closed);
    known.total -= known.cost - cost;
    known.cost = cost;
    known.father = number;
    Link(mark - closed);
  });
}

// The one that was seen first, if there are several. 0 if none is left.
uint32_t PathSearch::TakeCheapest() {
  while (lowest <= highest && !open[lowest].first) ++lowest;
  if (lowest > highest) return 0;
  const uint32_t number = open[lowest].first;
  Unlink(number);
  marks[grid.IndexOf(nodes[number].cell)] = closed;
  return number;
}

// A node that has got cheaper keeps its place in the order of seeing. Most belong at the end.
void PathSearch::Link(uint32_t number) {
  Node& node = nodes[number];
  const size_t place = node.total / 2;
  if (place >= open.size()) open.resize(2 * place + 1);
  lowest = std::min(lowest, place);
  highest = std::max(highest, place);

  NodeList& list = open[place];
  node.previous = list.last;
  while (node.previous > number) node.previous = nodes[node.previous].previous;
  uint32_t& before = node.previous ? nodes[node.previous].next : list.first;
  node.next = before;
  before = number;
  (node.next ? nodes[node.next].previous : list.last) = number;
}

void PathSearch::Unlink(uint32_t number) {
  const Node& node = nodes[number];
  NodeList& list = open[node.total / 2];
  (node.previous ? nodes[node.previous].next : list.first) = node.next;
  (node.next ? nodes[node.next].previous : list.last) = node.previous;
}
}  // namespace scene

/*
 * Times BlockMap::FindPath on maps of a million cells. The way out of a large U is set against
 * HeapSearch, a search with a standard heap that must find the identical path, and a target that
 * cannot be reached is set against a short walk over open land. Land builds the bytes of a map,
 * Search adds the two ends, and the functions that make a Search are passed to FindPath as
 * template arguments.
 */
#include <algorithm>
#include <cstdlib>
#include <queue>
#include <string>
#include <utility>
#include <vector>

#include "scene/path/block_map.h"
#include "scene/path/block_type.h"
#include "support/comparison.h"

namespace {
using scene::Cell, scene::GroundGrid;
using Path = std::vector<float>;

constexpr int Size = 1000;  // cells on each side

struct Land {
  Land() : file(8 + Size * Size, scene::BLOCK_TYPE_NORMAL) {
    // Both sides of the map go into the header with the low byte first: 1000 is 0xE8, 0x03. The
    // cells follow from byte 8, with z running fastest.
    for (const int place : {0, 2}) {
      file[place] = static_cast<char>(Size & 0xFF);
      file[place + 1] = Size >> 8;
    }
  }

  // Both corners are included, and from must not exceed to on either axis. Nothing checks that
  // they lie on the map.
  void Block(Cell from, Cell to) {
    for (int x = from.x; x <= to.x; ++x) {
      for (int z = from.z; z <= to.z; ++z) file[8 + x * Size + z] = scene::BLOCK_TYPE_BLOCK;
    }
  }

  std::string file;
};

struct Search {
  Land land;
  Cell from, to;
};

// The way leads out of a U that is closed towards the corner.
Search OutOfTheU() {
  Land land;
  // The walls leave the side at x = 100 open, away from the target, so a search drawn towards the
  // target first fills the closed corner.
  land.Block({100, 100}, {899, 100});
  land.Block({100, 899}, {899, 899});
  land.Block({899, 100}, {899, 899});
  return {std::move(land), {500, 500}, {999, 999}};
}

Search IntoAWalledPlace() {
  Land land;
  land.Block({800, 800}, {810, 810});
  // Hollows out the middle of the block. The target itself can be entered, but a ring three cells
  // thick surrounds it.
  for (int x = 803; x < 808; ++x) {
    for (int z = 803; z < 808; ++z) land.file[8 + x * Size + z] = scene::BLOCK_TYPE_NORMAL;
  }
  return {std::move(land), {100, 100}, {805, 805}};
}

// The way takes 20 diagonal and 29 straight steps, which makes 50 cells with the start.
Search OverOpenLand() { return {Land(), {500, 500}, {549, 520}}; }

// Keeps the open cells in a heap, and the state of each cell with the number of its search.
class HeapSearch {
 public:
  explicit HeapSearch(const std::string& file) : grid(file), points(grid.CountCells()) {}

  const Path& Find(Cell from, Cell to) {
    // A new number makes the points of earlier searches count as unseen, without clearing a
    // million of them. It starts at 1, as untouched points hold 0.
    ++search;
    open = {};
    uint32_t order = 0;
    const size_t target = grid.IndexOf(to);
    See(from, {search, false, 0, 0, order++, from});
    path.clear();
    // Ends once the target is seen, not when it is closed. If the heap runs dry first, the path
    // stays empty.
    while (points[target].search != search) {
      if (open.empty()) return path;
      const auto [total, place, cell] = open.top();
      open.pop();
      Point& point = points[grid.IndexOf(cell)];
      // The heap cannot change an entry, so a cheaper way to a cell adds a second one. The
      // outdated entry is known by its total or by the closed point.
      if (point.isClosed || point.total != total) continue;
      point.isClosed = true;
      for (int x = cell.x - 1; x <= cell.x + 1; ++x) {
        for (int z = cell.z - 1; z <= cell.z + 1; ++z) {
          const Cell next{x, z};
          if (next == cell || !grid.Contains(next) || !scene::CanEnter(grid[next], false)) continue;
          const int cost = point.cost + (x == cell.x || z == cell.z ? 10 : 14);
          Point& known = points[grid.IndexOf(next)];
          if (known.search != search) {
            // The estimate counts straight steps only: a diagonal neighbour is put at 20 but costs
            // 14. The path found is therefore not bound to be the cheapest.
            const int total = cost + 10 * (std::abs(x - to.x) + std::abs(z - to.z));
            See(next, {search, false, cost, total, order++, cell});
          } else if (!known.isClosed && cost < known.cost) {
            // Total minus cost is the old estimate, which is kept. The old order is kept too, so
            // the cell holds its place among equal totals.
            See(next, {search, false, cost, known.total - known.cost + cost, known.order, cell});
          }
        }
      }
    }
    // Walks back from the target and writes z before x, so that reversing the flat list gives x, z
    // pairs from the start onwards.
    for (Cell cell = to;; cell = points[grid.IndexOf(cell)].father) {
      path.insert(path.end(), {static_cast<float>(cell.z), static_cast<float>(cell.x)});
      if (cell == from) break;
    }
    std::ranges::reverse(path);
    return path;
  }

 private:
  struct Point {
    uint32_t search = 0;
    bool isClosed = false;
    int cost = 0, total = 0;
    uint32_t order = 0;
    Cell father;
  };
  struct Entry {
    int total;
    uint32_t order;
    Cell cell;

    bool operator<(const Entry& other) const {
      // Turned round because std::priority_queue yields the largest entry: the lowest total comes
      // out first, and among equals the cell seen earliest.
      return total != other.total ? total > other.total : order > other.order;
    }
  };

  void See(Cell cell, const Point& point) {
    points[grid.IndexOf(cell)] = point;
    open.push({point.total, point.order, cell});
  }

  // Declared before points, whose size the constructor takes from it.
  const GroundGrid grid;
  std::vector<Point> points;
  std::priority_queue<Entry> open;
  uint32_t search = 0;
  Path path;
};

template <Search (*make)()> void FindPath(benchmark::State& state) {
  const auto [land, from, to] = make();
  BlockMap map{GroundGrid(land.file)};
  Path path;
  const auto find = [&] { map.FindPath(from.x, from.z, to.x, to.z, false, path); };
  find();
  for (auto _ : state) find();
}

void FindPathWithAHeap(benchmark::State& state) {
  const auto [land, from, to] = OutOfTheU();
  HeapSearch search(land.file);
  Path path;
  BlockMap(GroundGrid(land.file)).FindPath(from.x, from.z, to.x, to.z, false, path);
  if (search.Find(from, to) != path) return state.SkipWithError("the two paths differ");
  for (auto _ : state) benchmark::DoNotOptimize(search.Find(from, to));
}

const bench::Row PathSearch(
    {.name = "path_search",
     .measured = FindPath<OutOfTheU>,
     .atMost = 0.5,
     .baseline = FindPathWithAHeap,
     .baselineText = "the same out of a U of 800 x 800 m, with a std::priority_queue"});
// Searching outwards from the start until nothing is left would visit almost the whole map, so
// this bound requires that the failure shows much sooner.
const bench::Row PathNone(
    {.name = "path_none",
     .measured = FindPath<IntoAWalledPlace>,
     .atMost = 1,
     .baseline = FindPath<OverOpenLand>,
     .baselineText = "a path of 50 cells; the other is to a place that nobody reaches"});
}  // namespace

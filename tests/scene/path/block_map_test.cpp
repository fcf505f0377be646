/*
 * Compares BlockMap's path search with a plain one written out here, on random drawings, and
 * checks its allocations and the cell types that let one pass. PlainSearch moves both ends to
 * usable cells, spreads from the start until the target is listed, then follows the fathers back.
 * Its estimate can exceed the true cost, so the path depends on how equal sums are ordered, and
 * BlockMap has to settle ties alike to give the same floats.
 */
#include "scene/path/block_map.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <deque>

#include "platform/core/random.h"
#include "scene/path/block_type.h"
#include "support/allocations.h"
#include "support/chance.h"
#include "tools/content_builder/ground.h"

namespace {
using scene::Cell, scene::GroundGrid;
using Path = std::vector<float>;

// The order counts: Fix takes the first usable cell in it, so (0, 1) wins over other neighbours at
// the same distance.
constexpr Cell Around[] = {{0, 1}, {0, -1}, {1, 0}, {1, 1}, {1, -1}, {-1, 0}, {-1, 1}, {-1, -1}};

// The search word for word: one list of open points, from which the first of the lowest sum is taken.
class PlainSearch {
 public:
  PlainSearch(const GroundGrid& grid, bool bFly) : grid(grid), bFly(bFly) {}

  Path FindPath(Cell start, Cell target) {
    if (!Fix(start, 0) || !Fix(target, 0)) return {};
    // Fix stops testing for enclosed cells after four moves, so both ends are tested again.
    if (!IsWay(start) || !IsWay(target) || IsAroundByBlock(start) || IsAroundByBlock(target)) return {};
    // A deque leaves its elements in place when it grows at the end, and both openList and father
    // point into it.
    std::deque<Point> pool{{start, 0, 0, nullptr}};
    std::vector<Point*> openList{&pool.back()};
    std::vector<bool> closed(grid.CountCells());
    const auto find = [&](Cell cell) {
      const auto found = std::ranges::find(openList, cell, &Point::cell);
      return found == openList.end() ? nullptr : *found;
    };
    // Ends once the target is listed, not when it is taken, so a start equal to the target gives a
    // path of one cell.
    while (!find(target)) {
      const auto least =
          std::ranges::min_element(openList, {}, [](Point* point) { return point->G + point->H; });
      if (least == openList.end()) return {};
      Point* const point = *least;
      openList.erase(least);
      closed[grid.IndexOf(point->cell)] = true;
      // This order of neighbours becomes the order of the open list and so settles ties.
      for (int x = point->cell.x - 1; x <= point->cell.x + 1; ++x) {
        for (int z = point->cell.z - 1; z <= point->cell.z + 1; ++z) {
          const Cell cell{x, z};
          if (cell == point->cell || !IsWay(cell) || closed[grid.IndexOf(cell)]) continue;
          const int G = point->G + (x == point->cell.x || z == point->cell.z ? 10 : 14);
          if (Point* known = find(cell)) {
            // Only a smaller G changes the father, and the point keeps its place in the list.
            if (G < known->G) known->G = G, known->father = point;
          } else {
            // A cell 3 and 4 away is estimated at 70, though three diagonal steps and a straight
            // one cost 52.
            pool.push_back({cell, G, 10 * (std::abs(x - target.x) + std::abs(z - target.z)), point});
            openList.push_back(&pool.back());
          }
        }
      }
    }
    Path path;
    for (const Point* point = find(target); point; point = point->father) {
      const platform::Vector3 place = grid.PlaceOf(point->cell);
      path.insert(path.begin(), {place.x, place.z});
    }
    return path;
  }

 private:
  struct Point {
    Cell cell;
    int G, H;
    Point* father;
  };

  bool IsWay(Cell cell) const { return grid.Contains(cell) && scene::CanEnter(grid[cell], bFly); }
  bool IsAroundByBlock(Cell cell) const {
    int blocked = 0;
    for (const auto [x, z] : Around) blocked += !IsWay({cell.x + x, cell.z + z});
    // With at most one usable neighbour a cell counts as enclosed. Cells outside are blocked too,
    // five of them at a corner of the map.
    return blocked > 6;
  }
  // Looks along the eight directions up to 10 cells away, so a cell at (1, 2) is missed. The cell
  // it finds may be enclosed itself, and then the search goes on from there.
  bool Fix(Cell& cell, int stack) const {
    if (stack > 3 || (IsWay(cell) && !IsAroundByBlock(cell))) return true;
    for (int r = 1; r <= 10; ++r) {
      for (const auto [x, z] : Around) {
        const Cell next{cell.x + r * x, cell.z + r * z};
        if (!IsWay(next)) continue;
        cell = next;
        return Fix(cell, stack + 1);
      }
    }
    return false;
  }

  const GroundGrid& grid;
  const bool bFly;
};

// Some walls, and litter between them.
std::string DrawRandomly(platform::Random& random) {
  const int width = random.Int(1, 30), depth = random.Int(1, 30), litter = random.Int(0, 40);
  std::vector<std::string> rows(depth, std::string(width, '.'));
  // Int leaves out its upper bound, so the index is 0 to 3 and about half of the marks are '#'.
  const auto put = [&](int x, int z) { rows[z][x] = "##~^"[random.Int(0, 4)]; };
  for (int wall = random.Int(0, 8); wall > 0; --wall) {
    const int x = random.Int(0, width), z = random.Int(0, depth);
    if (random.Int(0, 2)) {
      for (int end = random.Int(x, width), i = x; i < end; ++i) put(i, z);
    } else {
      for (int end = random.Int(z, depth), i = z; i < end; ++i) put(x, i);
    }
  }
  for (int i = width * depth * litter / 100; i > 0; --i) put(random.Int(0, width), random.Int(0, depth));
  std::string drawing = "origin 3 40";
  for (const std::string& row : rows) drawing += '\n' + row;
  return drawing;
}

TEST(BlockMapTest, FindsThePathOfThePlainSearch) {
  test::PlaySeeds("PATH_ROUNDS", 400, [](int seed) {
    platform::Random random(seed);
    const std::string drawing = DrawRandomly(random);
    SCOPED_TRACE(drawing);
    // One map serves all ten searches, so anything that one leaves behind would show in the next.
    BlockMap map{GroundGrid(builder::WalkGridFile(drawing))};
    const auto draw = [&] { return Cell{random.Int(0, 36), random.Int(37, 73)}; };  // some lie outside
    for (int search = 0; search < 10; ++search) {
      const bool bFly = search % 2;
      const Cell start = draw(), target = draw();
      Path found;
      map.FindPath(start.x, start.z, target.x, target.z, bFly, found);
      const GroundGrid& grid = map.GetBlockMapData();
      EXPECT_EQ(
          found,
          PlainSearch(grid, bFly).FindPath(grid.CellAt(start.x, start.z), grid.CellAt(target.x, target.z)));
    }
  });
}

TEST(BlockMapTest, SearchesWithoutAllocatingAndEntersNoLakeOnFoot) {
  std::string drawing = "origin 0 0";
  for (int row = 0; row < 30; ++row) drawing += "\n..." + std::string(27, '~');
  BlockMap map{GroundGrid(builder::WalkGridFile(drawing))};
  Path path;
  const auto find = [&](int x, int z, bool bFly) { map.FindPath(0, 0, x, z, bFly, path); };
  // The first search lets the buffers grow. The second path is just as long, 30 cells of two
  // floats each.
  find(29, 29, true);
  EXPECT_EQ(path.size(), 60u);
  EXPECT_EQ(test::CountAllocations([&] { find(29, 0, true); }), 0u);
  EXPECT_EQ(path.size(), 60u);
  // From x = 20 the rings reach only to x = 10, still in the lake, so the target can't move to the
  // ground below x = 3. The old path has to be emptied.
  find(20, 15, false);
  EXPECT_EQ(path, Path());
}

TEST(BlockMapTest, KnowsWhatEachKindOfCellLetsPass) {
  std::string file = builder::WalkGridFile("origin 0 0\n........");
  const struct {
    uint8_t type;
    bool canWalk, canFly;
  } cases[] = {{0, true, true},  {1, false, false}, {2, false, true},  {3, false, true},
               {4, false, true}, {5, false, false}, {32, false, true}, {255, false, true}};
  for (size_t x = 0; x < std::size(cases); ++x) file[8 + x] = static_cast<char>(cases[x].type);
  const BlockMap map{GroundGrid(file)};
  for (size_t x = 0; x < std::size(cases); ++x) {
    EXPECT_EQ(map.IsWay(x, 0, false), cases[x].canWalk) << int{cases[x].type};
    EXPECT_EQ(map.IsWay(x, 0, true), cases[x].canFly) << int{cases[x].type};
  }
}
}  // namespace

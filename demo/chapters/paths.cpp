// Ways through the sample world, on foot and in the air. Whoever draws another wall into
// content/grids/1000.txt sees another way.

#include <fmt/ranges.h>

#include <algorithm>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "scene/path/block_type.h"
#include "scene/path/find_path_manager.h"
#include "scene/path/safe_area_manager.h"

namespace demo {
namespace {
using platform::Vector3, scene::Cell, scene::GroundGrid;
using Path = FindPathManager::Path;

// Loads the walk grid and the safe areas of one scene, draws them as letters and marks the ways
// between two fixed places on them, by air and on foot. Afterwards it probes the straight line
// between these places and searches the grid for free ground that cannot be reached on foot. The
// path and safe area managers are singletons that keep the loaded scene, so both loads must come
// before any question to them.
constexpr const char* WalledScene = "1000";
constexpr Vector3 Start{42, 0, 12}, Goal{38, 0, 29};  // before the wall of the camp, and behind it

FindPathManager& Paths() { return FindPathManager::GetInstance(); }

std::string Name(float x, float z) { return fmt::format("({:.3g}, {:.3g})", x, z); }

// The tests go from strong to weak: a safe area gives + whatever the cell holds, then a cell open
// on foot gives a dot. What is left gives # if a flyer may enter it, and otherwise ^.
char LetterOf(const GroundGrid& grid, Cell cell) {
  const Vector3 place = grid.PlaceOf(cell);
  if (SafeAreaManager::GetInstance().IsSafeArea(place.x, place.z)) return '+';
  if (scene::CanEnter(grid[cell], false)) return '.';
  return scene::CanEnter(grid[cell], true) ? '#' : '^';
}

// The grid from above, as far as it lies around the marks.
class Picture {
 public:
  // Low starts at the size of the grid, beyond its last cell, so that the first marked cell
  // already pulls it down. Show needs at least one Mark before it for its bounds to mean anything.
  explicit Picture(const GroundGrid& grid) : grid(grid), low(grid.GetSize()) {
    for (Cell cell; cell.z < grid.GetSize().z; ++cell.z) {
      std::string& row = rows.emplace_back();
      for (cell.x = 0; cell.x < grid.GetSize().x; ++cell.x) row += LetterOf(grid, cell);
    }
  }

  // A path is a flat list in which x and z alternate, so each point takes two entries. A later
  // mark replaces an earlier one in the same cell.
  void Mark(const Path& path, char letter) {
    for (size_t i = 0; i < path.size(); i += 2) {
      const Cell cell = grid.CellAt(path[i], path[i + 1]);
      rows[cell.z][cell.x] = letter;
      low = {std::min(low.x, cell.x), std::min(low.z, cell.z)};
      high = {std::max(high.x, cell.x), std::max(high.z, cell.z)};
    }
  }

  void Show(Tour& tour) const {
    constexpr int Margin = 4;
    const int left = std::max(low.x - Margin, 0), bottom = std::max(low.z - Margin, 0);
    // Counts down, so that the northern rows come first. The decrement sits in the condition: with
    // high.z at 30 the count starts at 35, the first row told is 34, and the last one is bottom
    // itself.
    for (int z = std::min(high.z + Margin + 1, grid.GetSize().z); z-- > bottom;)
      tour.Tell("    {}", rows[z].substr(left, high.x + Margin + 1 - left));
  }

 private:
  // Only a reference, so the grid must outlive the picture.
  const GroundGrid& grid;
  std::vector<std::string> rows;  // from south to north
  Cell low, high;
};

void FindTheWay(Tour& tour, std::string_view how, bool bFly, std::string_view letters, Picture& picture) {
  const Path path = Paths().GetPath(Start.x, Start.z, Goal.x, Goal.z, bFly);
  if (path.empty()) return tour.Tell("  {} no way leads there.", how);
  std::vector<std::string> kept;
  const Path& thinned = Paths().FixPath(path);
  for (size_t i = 0; i < thinned.size(); i += 2) kept.push_back(Name(thinned[i], thinned[i + 1]));
  tour.Tell("  {} ({}) it has {} points. Thinned ({}) it goes {}.", how, letters[0], path.size() / 2,
            letters[1], fmt::join(kept, " "));
  for (size_t i = 0; i < path.size(); i += 2)
    Tour::Expect("a free way", Paths().CheckCurrPointIsCanMove(path[i], path[i + 1], bFly));
  // The full path goes first, so that the letters of the thinned points stay visible on top of it.
  picture.Mark(path, letters[0]);
  picture.Mark(thinned, letters[1]);
}

void TryTheStraightWay(Tour& tour) {
  if (Paths().CanLine(Start, Goal, false)) return tour.Tell("On foot the straight way is free.");
  // A tenth of a unit towards the goal, here about -0.023 in x and 0.097 in z. The walk below ends
  // only at a blocked point, so it may start only after CanLine has said no.
  const Vector3 step = Unit(Goal - Start) * 0.1f;
  Vector3 wall = Start;
  while (Paths().CheckCurrPointIsCanMove(wall.x, wall.z, false)) wall = wall + step;
  const Vector3 free = Paths().CheckPointAroundCanMove(wall.x, wall.z, false, false);
  tour.Tell("On foot the straight way is blocked at {}. The usable place nearest to that is {}.",
            Name(wall.x, wall.z), Name(free.x, free.z));
}

// Looks for free ground that is closed all around.
void LookForAPlaceWithoutWay(Tour& tour, const GroundGrid& grid) {
  // Zero points stand for no way, as GetPath gives an empty path then.
  const auto countPoints = [](Vector3 place, bool bFly) {
    return Paths().GetPath(Start.x, Start.z, place.x, place.z, bFly).size() / 2;
  };
  for (Cell cell; cell.x < grid.GetSize().x; ++cell.x) {
    for (cell.z = 0; cell.z < grid.GetSize().z; ++cell.z) {
      const Vector3 place = grid.PlaceOf(cell);
      // The cell is tested first, so a path is sought only to places where one can stand. The
      // first place without a way ends the search.
      if (!scene::CanEnter(grid[cell], false) || countPoints(place, false) > 0) continue;
      return tour.Tell("On foot no way leads to {}. In the air there is one of {} points.",
                       Name(place.x, place.z), countPoints(place, true));
    }
  }
  tour.Tell("One can walk to every free place.");
}
}  // namespace

void PlayPaths(Tour& tour) {
  tour.ShowOnly({"block map"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Paths().LoadBlockMap(WalledScene);
  SafeAreaManager::GetInstance().LoadSafeAreaMap(WalledScene);
  const GroundGrid* grid = Paths().GetBlockMapData();
  Tour::Expect("a walk grid", grid);

  tour.Tell("The way from {} to {} in scene {}:", Name(Start.x, Start.z), Name(Goal.x, Goal.z), WalledScene);
  Picture picture(*grid);
  // Both ways go into one picture. The way on foot comes second and covers the way through the air
  // where they share a cell.
  FindTheWay(tour, "In the air", true, "aA", picture);
  FindTheWay(tour, "On foot", false, "oO", picture);
  picture.Show(tour);
  tour.Tell("  North is up, and + is a safe area. One can fly over #, but not over ^.");
  TryTheStraightWay(tour);
  LookForAPlaceWithoutWay(tour, *grid);
}
}  // namespace demo

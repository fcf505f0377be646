/*
 * Checks what the path and safe area managers answer about points, lines and paths on small drawn
 * grounds, and what they keep when grids are missing or damaged. Both are singletons that the
 * tests reach through the fixture, and DrawGround or LoadGrids gives them their grids. In a
 * drawing the last row lies at the origin's z and the rows above it at higher z.
 */
#include <cmath>
#include <limits>

#include "scene/path/find_path_manager.h"
#include "scene/path/safe_area_manager.h"
#include "support/allocations.h"
#include "support/game_test.h"
#include "support/ground.h"
#include "tools/content_builder/ground.h"

namespace {
using platform::Vector3, test::DrawGround, test::Lines, test::LoadGrids, test::PutGrid;
using Path = FindPathManager::Path;

class PathsTest : public test::GameTest {
 protected:
  FindPathManager& paths = FindPathManager::GetInstance();
  SafeAreaManager& areas = SafeAreaManager::GetInstance();
};

// A point belongs to the cell at its rounded coordinates. Here x runs from 2 to 5 and z from 5 to
// 7, so (5.4, 4.6) is the cell (5, 5), the '+' at the end of the last row.
TEST_F(PathsTest, TellWhatLiesAtAPoint) {
  DrawGround(
      "origin 2 5\n"
      "^^^.\n"
      "^~^.\n"
      "^^^+");
  // NaN and numbers far beyond the range of an int have no cell, and have to be answered like any
  // point outside.
  constexpr float Nowhere = std::numeric_limits<float>::quiet_NaN();
  const struct {
    const char* name;
    float x, z;
    bool canWalk, canFly, isNearWay, isInMap, isSafe;
  } cases[] = {
      {"water", 3, 6, false, true, false, true, false},
      {"a cliff beside the ground", 4, 6, false, false, true, true, false},
      {"a half goes to the even number", 4.5f, 6, false, false, true, true, false},
      {"so the next half goes to the same side", 5.5f, 6, false, false, true, false, false},
      {"safe ground", 5.4f, 4.6f, true, true, true, true, true},
      {"outside, two cells away", 7, 6, false, false, false, false, false},
      {"far away", -3e38f, 3e38f, false, false, false, false, false},
      {"nowhere", Nowhere, Nowhere, false, false, false, false, false},
  };
  for (const auto& [name, x, z, canWalk, canFly, isNearWay, isInMap, isSafe] : cases) {
    SCOPED_TRACE(name);
    EXPECT_EQ(paths.CheckCurrPointIsCanMove(x, z, false), canWalk);
    EXPECT_EQ(paths.CheckCurrPointIsCanMove(x, z, true), canFly);
    EXPECT_EQ(paths.CheckCurrPointIsNotExactCanMove(x, z, false), isNearWay);
    EXPECT_EQ(paths.IsCurrPosInMap(x, z), isInMap);
    EXPECT_EQ(areas.IsSafeArea(x, z), isSafe);
  }
}

// The rings hold only the eight directions. From (10, 20) the free cell (11, 22) is therefore not
// found, while (12, 22) is.
TEST_F(PathsTest, FindAUsablePlaceOnTheRingsAroundAPoint) {
  // Blocks z = 20 to 30, so that the free cell above lies at z = 31, one beyond the normal range
  // of 10.
  const std::string column = "\n#\n#\n#\n#\n#\n#\n#\n#\n#\n#\n#";
  const struct {
    const char* name;
    std::string drawing;
    float x, z;
    bool isLarge;
    // A zero vector stands for nothing found.
    Vector3 found;
  } cases[] = {
      {"north comes first", "origin 10 20\n...\n.#.\n...", 11, 21, false, {11, 0, 22}},
      {"a free point isn't its own neighbour", "origin 10 20\n..", 10, 20, false, {11, 0, 20}},
      {"the first cell", "origin 10 20\n.#", 11.4f, 20.4f, false, {10, 0, 20}},
      {"a corner", "origin 10 20\n##.\n###\n###", 10, 20, false, {12, 0, 22}},
      {"between corner and middle", "origin 10 20\n#.#\n###\n###", 10, 20, false, {}},
      {"eleven metres away", "origin 10 20\n." + column, 10, 20, false, {}},
      {"eleven metres in a large range", "origin 10 20\n." + column, 10, 20, true, {10, 0, 31}},
  };
  for (const auto& [name, drawing, x, z, isLarge, found] : cases) {
    SCOPED_TRACE(name);
    DrawGround(drawing);
    EXPECT_EQ(paths.CheckPointAroundCanMove(x, z, false, isLarge), found);
  }
}

// The start's cell is looked at and the end's isn't: 0 to 1.7 passes although 1.7 rounds to the
// water at 2. Where both round to the same cell the line is free even in a cliff, as from 5 to
// 5.2.
TEST_F(PathsTest, TellWhetherALineIsFree) {
  DrawGround("origin 0 0\n..~..^");
  const struct {
    const char* name;
    float from, to;
    bool canWalk, canFly;
  } cases[] = {
      {"free", 0, 1.4f, true, true},
      {"water between", 0, 4, false, true},
      {"back", 4, 0, false, true},
      {"the end lies in the water, and isn't looked at", 0, 1.7f, true, true},
      {"a step inside a cliff", 5, 5.2f, true, true},
      {"from inside a cliff", 5, 4, false, false},
      {"the end lies just outside, and isn't looked at either", 0, -0.6f, true, true},
      {"a step outside", -2, -2.2f, true, true},
      {"from outside", -1, 0, false, false},
      {"endless", 0, std::numeric_limits<float>::infinity(), false, false},
      {"too long to be measured", 0, 1e20f, false, false},
  };
  for (const auto& [name, from, to, canWalk, canFly] : cases) {
    SCOPED_TRACE(name);
    // The two heights differ, which must not matter.
    EXPECT_EQ(paths.CanLine({from, 7, 0}, {to, 0, 0}, false), canWalk);
    EXPECT_EQ(paths.CanLine({from, 7, 0}, {to, 0, 0}, true), canFly);
  }
}

// The first and last points stay, and so does each point reached by a step unlike the one before.
// In "turns" (12, 10) goes, as it is reached by the same step as (11, 10), and (13, 11) stays, as
// the first after a diagonal step.
TEST_F(PathsTest, ThinAPath) {
  const struct {
    const char* name;
    Path path, thinned;
  } cases[] = {
      {"none", {}, {}},
      {"a point", {4, 5}, {4, 5}},
      {"two points", {4, 5, 5, 5}, {4, 5, 5, 5}},
      {"turns", {10, 10, 11, 10, 12, 10, 13, 11, 14, 12, 15, 12}, {10, 10, 11, 10, 13, 11, 15, 12}},
      {"a straight run", {1, 1, 2, 1, 3, 1, 4, 1}, {1, 1, 2, 1, 4, 1}},
      {"through the world's origin", {-1, 0, 0, 0, 1, 0, 2, 0, 3, 0}, {-1, 0, 0, 0, 1, 0, 3, 0}},
  };
  for (const auto& [name, path, thinned] : cases) EXPECT_EQ(paths.FixPath(path), thinned) << name;
}

TEST_F(PathsTest, BeginAndEndAtWholeMetres) {
  DrawGround("origin 0 3\n....\n....\n....");
  // 2.9 starts in cell 2, where rounding as in the point checks would give 3.
  EXPECT_EQ(paths.GetPath(2.9f, 3.2f, -0.7f, 5, false), Path({2, 3, 1, 4, 0, 5}));
}

// Without a map the yes-or-no questions about the way are answered with yes, but no place or path
// is found and nothing is safe.
TEST_F(PathsTest, BlockNothingWithoutAMap) {
  EXPECT_TRUE(paths.CheckCurrPointIsCanMove(1, 1, false));
  EXPECT_TRUE(paths.CheckCurrPointIsNotExactCanMove(1, 1, false));
  EXPECT_TRUE(paths.IsCurrPosInMap(1, 1));
  EXPECT_TRUE(paths.CanLine({}, {9, 0, 9}, false));
  EXPECT_EQ(paths.CheckPointAroundCanMove(1, 1, false, true), Vector3());
  EXPECT_EQ(paths.GetPath(1, 1, 2, 2, false), Path());
  EXPECT_FALSE(areas.IsSafeArea(1, 1));
}

TEST_F(PathsTest, OutliveASceneWithoutGrids) {
  DrawGround("origin 0 0\n+#");
  LoadGrids("1000");
  LoadGrids("1001");
  EXPECT_THAT(TakeLog(), Lines("Block map not found: 1001"));
  // The old block map still answers, with its '#' at x = 1, while the old safe area at x = 0 is
  // gone.
  EXPECT_FALSE(paths.CheckCurrPointIsCanMove(1, 0, false));
  EXPECT_FALSE(areas.IsSafeArea(0, 0));
}

TEST_F(PathsTest, OutliveADamagedGridAndStillLoadTheOther) {
  DrawGround("origin 0 0\n+#");
  const std::string whole = builder::SafeAreaFile("origin 0 0\n.+");
  // An empty file, two that are cut short, and one whose every byte is at its highest.
  for (const std::string& damaged :
       {std::string(), whole.substr(0, 7), whole.substr(0, 9), std::string(8, '\xFF')}) {
    PutGrid("1001.bm", damaged);
    PutGrid("1001.safe", whole);
    // Sizes read from a damaged file must not lead to a huge allocation; the bound is 1 MiB.
    EXPECT_LT(test::LargestAllocation([] { LoadGrids("1001"); }), 1u << 20);
    EXPECT_THAT(TakeLog(), Lines("the block map of scene 1001"));
    EXPECT_FALSE(paths.CheckCurrPointIsCanMove(1, 0, false));
    // Only the new grid is safe at x = 1, since the drawn one has its '+' at x = 0.
    EXPECT_TRUE(areas.IsSafeArea(1, 0));

    PutGrid("1001.bm", whole);
    PutGrid("1001.safe", damaged);
    LoadGrids("1001");
    EXPECT_THAT(TakeLog(), Lines("the safe areas of scene 1001"));
    EXPECT_TRUE(areas.IsSafeArea(1, 0));
    // Puts the first state back. Otherwise the safe cell left at x = 1 would let the next round
    // pass without loading anything.
    DrawGround("origin 0 0\n+#");
  }
}
}  // namespace

#include "ui/lists/list_cells.h"

#include "support/world_test.h"

namespace {
using enum LuaUIListDirection;
using platform::Vector2;

// Cells of 100 x 20 with gaps of 10 between columns and 5 between rows, and 7 and 3 free to the left and
// above.
TEST(ListCells, FollowEachOtherInBlocks) {
  constexpr struct {
    const char* what;
    LuaUIListDirection direction;
    int32_t columns, rows, index;
    int column, row;
  } Cases[] = {
      {"one column", LeftToRight, 1, -1, 9, 0, 9},
      {"one row", LeftToRight, -1, 1, 9, 9, 0},
      {"rows of three", LeftToRight, 3, -1, 4, 1, 1},
      {"the end of a block", LeftToRight, 3, 2, 5, 2, 1},
      {"the next block lies to the right", LeftToRight, 3, 2, 6, 3, 0},
      {"columns of three", TopToDown, -1, 3, 4, 1, 1},
      {"the end of a block that goes down", TopToDown, 2, 3, 5, 1, 2},
      {"the next block lies below", TopToDown, 2, 3, 6, 0, 3},
      {"both without end", TopToDown, -1, -1, 9, 0, 9},
  };
  for (const auto& [what, direction, columns, rows, index, column, row] : Cases) {
    ui::ListCells cells;
    cells.size = {100, 20};
    cells.columnGap = 10;
    cells.rowGap = 5;
    cells.padding = {3, 0, 0, 7};
    cells.SetDirection(direction, columns, rows);
    EXPECT_EQ(cells.GetPlace(index), (Vector2{7 + column * 110.0f, 3 + row * 25.0f})) << what;
  }
}
}  // namespace

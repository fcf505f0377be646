#include "ui/lists/list_cells.h"

#include <algorithm>

#include "platform/core/error.h"

namespace ui {
using platform::Error, platform::Vector2;

// A block never has more cells than an index can count.
void ListCells::SetDirection(LuaUIListDirection newDirection, int32_t newColumns, int32_t newRows) {
  if (newColumns == 0 || newRows == 0)
    throw Error("a list cannot have {} columns and {} rows", newColumns, newRows);
  direction = newDirection;
  columns = newColumns < 0 ? Endless : newColumns;
  rows = newRows < 0 ? Endless : newRows;
  if (direction == LuaUIListDirection::LeftToRight) {
    rows = std::min(rows, Endless / columns);
  } else {
    columns = std::min(columns, Endless / rows);
  }
}

Vector2 ListCells::GetPlace(int32_t index) const {
  const int32_t block = index / (columns * rows), inBlock = index % (columns * rows);
  int32_t column, row;
  if (direction == LuaUIListDirection::LeftToRight) {
    column = inBlock % columns + columns * block;
    row = inBlock / columns;
  } else {
    column = inBlock / rows;
    row = inBlock % rows + rows * block;
  }
  return {padding.left + column * (size.x + columnGap), padding.top + row * (size.y + rowGap)};
}
}  // namespace ui

#pragma once

#include <cstdint>
#include <limits>

#include "platform/math/vector.h"
#include "platform/ui/ui_rect.h"

// Which way entries follow each other before a new column, or row, begins.
enum class LuaUIListDirection : int32_t { TopToDown = 0, LeftToRight = 1 };

// The space that stays free inside the content.
struct LuaUIListPadding {
  int32_t top = 0, right = 0, bottom = 0, left = 0;
};

namespace ui {
// From there all places of a list are measured.
void HangOnUpperLeft(platform::UiRect& rect);
// The way from the pivot of an entry to where that was before the entry became a button, which turns about
// its middle. No way for any other.
platform::Vector2 GetWayToFormerPivot(const platform::UiRect& entry);

// Where entries lie: in cells of one size. So many rows and columns of them are a block, and when one is full
// the next begins, to its right if entries go to the right, else below.
class ListCells {
 public:
  // A count below 0 is without end. 0 raises.
  void SetDirection(LuaUIListDirection newDirection, int32_t newColumns, int32_t newRows);

  LuaUIListDirection GetDirection() const { return direction; }
  int32_t GetColumns() const { return columns; }
  int32_t GetRows() const { return rows; }

  // How far the upper left corner of the cell lies to the right of that of the content, and below it.
  platform::Vector2 GetPlace(int32_t index) const;
  // Puts the pivot of an entry there. Gives the size of a content that ends with it.
  platform::Vector2 Put(platform::SceneObject& entry, platform::Vector2 place) const;

  platform::Vector2 size;
  int32_t columnGap = 0;  // between two columns
  int32_t rowGap = 0;
  LuaUIListPadding padding;

 private:
  static constexpr int32_t Endless = std::numeric_limits<int32_t>::max();

  LuaUIListDirection direction = LuaUIListDirection::TopToDown;
  int32_t columns = Endless;  // of a block
  int32_t rows = 1;
};
}  // namespace ui

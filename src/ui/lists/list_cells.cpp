#include "ui/lists/list_cells.h"

#include <algorithm>

#include "platform/core/error.h"
#include "ui/tween/tween_button_enlarge.h"

namespace ui {
using platform::Error, platform::SceneObject, platform::UiRect, platform::Vector2, platform::Vector3;

void HangOnUpperLeft(UiRect& rect) {
  constexpr Vector2 UpperLeft{0, 1};
  rect.SetAnchorMin(UpperLeft);
  rect.SetAnchorMax(UpperLeft);
  rect.SetPivot(UpperLeft);
}

Vector2 GetWayToFormerPivot(const UiRect& entry) {
  if (entry.GetPivot() != TweenButtonEnlarge::PIVOT_CENTER) return {};  // a short cut for most
  return Scale(TweenButtonEnlarge::GetFormerPivot(entry) - entry.GetPivot(), entry.GetRect().Size());
}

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

Vector2 ListCells::Put(SceneObject& entry, Vector2 place) const {
  UiRect& rect = UiRect::Of(entry);
  const Vector3 position = entry.GetTransform().GetLocalPosition();
  if (position.z != 0) entry.GetTransform().SetLocalPosition({position.x, position.y, 0});
  rect.SetAnchoredPosition(Vector2{place.x, 0 - place.y} - GetWayToFormerPivot(rect));
  return place + rect.GetRect().Size() +
         Vector2{static_cast<float>(padding.right), static_cast<float>(padding.bottom)};
}
}  // namespace ui

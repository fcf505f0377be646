#include "ui/lists/lua_ui_complex_list.h"

#include <algorithm>
#include <utility>

#include "ui/controls/pieces/guard.h"
#include "ui/lists/list_items.h"

using namespace platform;

void LuaUIComplexList::AddItems(int32_t count, bool layoutImmediately) {
  const ui::ItemRun run = runs.Present(*this);
  for (int32_t i = 0; run && i < count; ++i) AddItem(false);
  if (run && layoutImmediately) UpdateItemListLayout();
}

void LuaUIComplexList::DropItemRange(int32_t start, int32_t count) {
  const int64_t last = int64_t{start} + count;
  const int32_t first = std::clamp(start, 0, GetCount());
  TakeAway(first, static_cast<int32_t>(std::clamp<int64_t>(last, first, GetCount())) - first);
}

void LuaUIComplexList::SetItemDirtyAt(int32_t index) {
  const Ref<LuaUIListItem> item = ItemAt(index);
  if (!item) throw Error("\"{}\" has {} entries, and none at {}", GetOwner().GetName(), GetCount(), index);
  item->DoRefreshData();
}

void LuaUIComplexList::RefreshAllDirtyItem() {
  for (const Ref<LuaUIListItem>& item : std::vector(items)) {
    if (item && std::exchange(item->IsDataDirty, false)) ui::Guard(*item, [&] { item->DoRefreshData(); });
  }
}

void LuaUIComplexList::UpdateItemListLayout() {
  if (!content) return;  // it was never on show, or is gone
  ui::DropDestroyed(items);
  Vector2 end;
  for (int32_t i = 0; i < GetCount(); ++i)
    Put(*items[i], i, GetNextPlace(end, i, items[i]->GetRect()->GetRect().Size()));
  SetContentSize(end);
  TellScrollViews();
}

Vector2 LuaUIComplexList::GetNextPlace(Vector2& end, int32_t index, Vector2 size) const {
  const ui::ListCells& cells = GetCells();
  const LuaUIListPadding& padding = cells.padding;
  const int32_t inBlock = index % (cells.GetColumns() * cells.GetRows());
  // Along the line an entry follows the one before, and across it the line has the place of its cells.
  const auto along = [](float& sum, float ownSize, int32_t number, int32_t margin, int32_t gap) {
    const float place = number == 0 ? margin + sum : sum + gap;
    sum = (number == 0 ? margin : place) + ownSize;
    return place;
  };
  const auto across = [](float& sum, float ownSize, int32_t line, int32_t margin, float cell) {
    sum = margin + ownSize;
    return margin + line * cell;
  };
  if (cells.GetDirection() == LuaUIListDirection::LeftToRight) {
    const int32_t column = inBlock % cells.GetColumns(), row = inBlock / cells.GetColumns();
    return {along(end.x, size.x, column, padding.left, cells.columnGap),
            across(end.y, size.y, row, padding.top, cells.size.y + cells.rowGap)};
  }
  const int32_t column = inBlock / cells.GetRows(), row = inBlock % cells.GetRows();
  return {across(end.x, size.x, column, padding.left, cells.size.x + cells.columnGap),
          along(end.y, size.y, row, padding.top, cells.rowGap)};
}

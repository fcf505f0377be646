#include "ui/lists/lua_ui_pageable_list.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <utility>

#include "ui/lists/list_items.h"

using namespace platform;

void LuaUIPageableList::SetDirection(LuaUIListDirection direction, int32_t leftToRightCount,
                                     int32_t topToDownCount) {
  LuaUIList::SetDirection(direction, leftToRightCount, topToDownCount);
  const int32_t most = Limit::Instance().MAX_DIRECTION_COUNT;
  pageColumns = std::min(leftToRightCount, most);
  pageRows = std::min(topToDownCount, most);
}

void LuaUIPageableList::SetData(int32_t page, int32_t len, int32_t countPerFrame) {
  if (len < 0 || pageColumns <= 0 || pageRows <= 0)
    throw Error("\"{}\" cannot have {} entries in pages of {} x {}", GetOwner().GetName(), len, pageColumns,
                pageRows);
  constexpr int64_t Most = std::numeric_limits<int32_t>::max();
  const int64_t pageSize = std::min(int64_t{pageColumns} * pageRows, Most);
  const ui::ItemRun run = StopCreateItem();
  if (!run) return;

  itemsPerPage = static_cast<int32_t>(pageSize);
  length = len;
  currentPage = page;
  startPage = FindStartPage();
  const bool isFirst = std::exchange(isFirstSetData, false);
  if (RefreshAllItemPage(run, isFirst ? countPerFrame : 0)) FinishLength(run);
}

void LuaUIPageableList::SetCurrentPage(int32_t value) {
  if (value == currentPage) return;
  if (itemsPerPage == 0) {
    currentPage = value;
    return;
  }
  const bool wasCreating = IsCreating();
  const ui::ItemRun run = StopCreateItem();
  if (!run) return;

  currentPage = value;
  const int32_t way = FindStartPage() - startPage;
  startPage += way;
  if (!wasCreating) return RefreshItemPage(run, way);
  if (RefreshAllItemPage(run, 0)) FinishLength(run);
}

int32_t LuaUIPageableList::FindStartPage() const {
  const int64_t pages = (int64_t{length} + itemsPerPage - 1) / itemsPerPage;
  const int64_t last = std::max<int64_t>(pages - REAL_ITEM_PAGE_COUNT, 0);
  return static_cast<int32_t>(std::min<int64_t>(std::max(currentPage, 1) - 1, last));
}

int32_t LuaUIPageableList::GetEnd() const {
  const int64_t end = OffsetItemCount() + int64_t{REAL_ITEM_PAGE_COUNT} * itemsPerPage;
  return static_cast<int32_t>(std::min<int64_t>(end, length));
}

void LuaUIPageableList::RefreshItemPage(ui::ItemRun run, int32_t way) {
  if (way == 0) return;
  ui::DropDestroyed(items);
  const bool isFull = GetCount() == int64_t{REAL_ITEM_PAGE_COUNT} * itemsPerPage;
  if (!isFull || std::abs(way) > 1) {
    RefreshAllItemPage(run, 0);
    return;
  }
  if (way > 0) {
    std::rotate(items.begin(), items.begin() + itemsPerPage, items.end());
    RefreshItems(run, GetCount() - itemsPerPage, GetCount());
  } else {
    std::rotate(items.begin(), items.end() - itemsPerPage, items.end());
    RefreshItems(run, 0, itemsPerPage);
  }
  if (run) UpdateItemListLayout();
}

bool LuaUIPageableList::RefreshAllItemPage(ui::ItemRun run, int32_t countPerFrame) {
  ui::DropDestroyed(items);
  RefreshItems(run, 0, GetCount());
  if (!run) return false;
  const int32_t missing = GetEnd() - OffsetItemCount() - GetCount();
  return MakeItems(run, std::max(missing, 0), countPerFrame);
}

void LuaUIPageableList::RefreshItems(ui::ItemRun run, int32_t from, int32_t to) {
  const std::vector<Ref<LuaUIListItem>> changed(items.begin() + from, items.begin() + to);
  int64_t dataIndex = int64_t{OffsetItemCount()} + from;
  for (const Ref<LuaUIListItem>& item : changed) {
    if (!run) return;
    if (item) RefreshItem(run, item, dataIndex);
    ++dataIndex;
  }
}

void LuaUIPageableList::RefreshItem(ui::ItemRun run, Ref<LuaUIListItem> item, int64_t dataIndex) {
  const bool exists = dataIndex < GetEnd();
  if (item == selection.Get() && (!exists || item->Index != dataIndex)) selection.Select(nullptr);
  if (!run || !item) return;
  if (exists) {
    Number(*item, static_cast<int32_t>(dataIndex));
    item->SetDataDirty();
  }
  item->SetVisible(exists);
}

LuaTableRef LuaUIPageableList::GetItem(int32_t index) const {
  const auto found = std::ranges::find_if(items, [index](const Ref<LuaUIListItem>& item) {
    return item && item->IsVisible() && item->Index == index;  // a hidden one keeps an old index
  });
  return found == items.end() ? LuaTableRef() : (*found)->luaTable();
}

#pragma once

#include "platform/core/singleton.h"
#include "ui/lists/lua_ui_list.h"

// A list for data of any length, which lies in pages. Only the present page and its neighbours have entries,
// at the places that they would have if all were there. When the page turns, those that are now far away show
// the data that has come near. So the index of an entry is that of its data.
class LuaUIPageableList final : public LuaUIList {
 public:
  static constexpr int32_t REAL_ITEM_PAGE_COUNT = 3;  // that have entries

  // The most columns and rows of a page. Scripts may change it.
  struct Limit {
    int32_t MAX_DIRECTION_COUNT = 46340;
    static Limit& Instance() { return platform::Singleton<Limit>(); }
  };

  // The two counts are also those of a page.
  void SetDirection(LuaUIListDirection direction, int32_t leftToRightCount, int32_t topToDownCount) override;

  // Scripts know this as `SetLength`, too: shows that page of so much data. Only the first time the entries
  // may come over frames.
  void SetData(int32_t page, int32_t len, int32_t countPerFrame);

  int32_t GetCurrentPage() const { return currentPage; }
  void SetCurrentPage(int32_t value);

  // By the index of its data, which must be near the present page.
  platform::LuaTableRef GetItem(int32_t index) const override;

 protected:
  int32_t OffsetItemCount() const override { return startPage * itemsPerPage; }
  bool StillShows(const LuaUIListItem& item, int32_t index) const override {
    return item.IsVisible() && item.Index == index;
  }

 private:
  int32_t FindStartPage() const;
  // The index after the last data that has an entry.
  int32_t GetEnd() const;
  // Moves entries from one end to the other, if that leaves those of the other pages as they are.
  void RefreshItemPage(ui::ItemRun run, int32_t way);
  // Gives what `MakeItems` does.
  bool RefreshAllItemPage(ui::ItemRun run, int32_t countPerFrame);
  void RefreshItems(ui::ItemRun run, int32_t from, int32_t to);
  void RefreshItem(ui::ItemRun run, platform::Ref<LuaUIListItem> item, int64_t dataIndex);

  int32_t pageColumns = Limit::Instance().MAX_DIRECTION_COUNT;
  int32_t pageRows = Limit::Instance().MAX_DIRECTION_COUNT;
  int32_t itemsPerPage = 0;  // until there is data in pages
  int32_t currentPage = 0;
  int32_t startPage = 0;  // the first that has entries
  bool isFirstSetData = true;
};

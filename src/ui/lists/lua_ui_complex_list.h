#pragma once

#include "ui/lists/lua_ui_list.h"

// A list whose entries follow each other by their own sizes, such as the lines of a chat. It is made for one
// row or one column. Hidden entries keep their places.
class LuaUIComplexList final : public LuaUIList {
 public:
  void AddItems(int32_t count, bool layoutImmediately);
  // Scripts know these two as `RemoveItemAt` and `RemoveItemRange`. They pass over entries that aren't there,
  // and leave the others in their places until the next layout.
  void DropItemAt(int32_t index) { DropItemRange(index, 1); }
  void DropItemRange(int32_t start, int32_t count);

  // Has the entry refresh now. Its mark stays, so it does so again when it is next in view.
  void SetItemDirtyAt(int32_t index);
  void SetAllItemDirty() override { RefreshAllItemData(); }
  // Has those refresh now that are marked, and takes their marks away.
  void RefreshAllDirtyItem();

 protected:
  void UpdateItemListLayout() override;
  // Those before may have got other sizes with their data.
  void UpdateItemListLayoutByIndex(int32_t /*index*/) override { UpdateItemListLayout(); }

 private:
  // `end` is that of the entry before, and then of this one.
  platform::Vector2 GetNextPlace(platform::Vector2& end, int32_t index, platform::Vector2 size) const;
};

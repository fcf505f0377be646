#pragma once

#include <any>
#include <cstdint>
#include <vector>

#include "ui/lists/list_cells.h"
#include "ui/lists/x_list_item_base.h"

// A list that the client itself fills, with one entry for each piece of data. It sits on the content of a
// scroll area, whose window is the parent, and its child "item" is the template of an entry. The content, the
// template and the window hang on upper left corners.
class XList : public XContainer {
 public:
  // Adds one entry for each: all at once if the count is 0, else so many in each frame, and then both events
  // of the end come. Several such calls run side by side. One whose list is hidden meanwhile stays
  // unfinished.
  void SetDataList(XListItemType type, std::vector<std::any> dataList, int32_t countPerFrame);
  bool IsExecutingCoroutine() const { return isExecutingCoroutine; }

  void AddItem(XListItemType type, std::any data, bool layoutImmediately);
  void AddItemAt(XListItemType type, std::any data, int32_t index, bool layoutImmediately);
  void RemoveItemAt(int32_t index) { RemoveItemRange(index, 1); }
  void RemoveItemRange(int32_t start, int32_t count);
  void RemoveAll() { RemoveItemRange(0, static_cast<int32_t>(items.size())); }

  // In their order. One that somebody else has destroyed stays, as null, until the next layout.
  const std::vector<platform::Ref<XListItemBase>>& GetItems() const { return items; }
  // Raises if the list has none.
  platform::SceneObject& GetTemplate();

  // Puts all entries that are switched on into their cells, and numbers them anew.
  void DoLayout();

  // Of the selected entry, or -1. To set it calls nobody.
  int32_t GetSelectedIndex() const { return selected ? selected->Index : -1; }
  void SetSelectedIndex(int32_t index);

  XComponentEvent<platform::Ref<XList>, platform::Ref<XListItemBase>> onItemClicked;
  // A click has selected another entry, of this index.
  XComponentEvent<platform::Ref<XList>, int32_t> onSelectedIndexChanged;
  XComponentEvent<> onCoroutineEnd;
  XComponentEvent<> onAllItemCreated;  // right after it

  ui::ListCells cells;                   // what is changed there holds from the next layout on
  bool isItemAddRenderingAgent = false;  // of entries that are made from now on

 protected:
  void OnCreated() override { GetTemplate(); }

 private:
  platform::Routine<> CreateItems(XListItemType type, std::vector<std::any> dataList, int32_t countPerFrame);
  static void Number(XListItemBase& item, int32_t index);
  void Select(platform::Ref<XListItemBase> item);
  void OnItemClicked(platform::Ref<XListItemBase> item, int32_t index);

  platform::Ref<platform::SceneObject> itemTemplate;
  std::vector<platform::Ref<XListItemBase>> items;
  platform::Ref<XListItemBase> selected;
  bool isExecutingCoroutine = false;
};

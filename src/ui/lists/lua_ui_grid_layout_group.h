#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/ui/alignment.h"
#include "ui/lists/item_maker.h"
#include "ui/lists/item_run.h"
#include "ui/lists/item_selection.h"

// Entries that scripts fill and the `GridGroup` on the same object puts in order. The child "item" is their
// template. Each has a table of the class `luaItemType`.
//
// Scripts may change the grid from inside any call that they get. Who sets the length last, has it.
class LuaUIGridLayoutGroup final : public LuaUIComponent {
 public:
  static constexpr std::string_view ITEM_PREFIX = "item_";  // of the objects' names

  void SetChildAlignment(platform::Alignment childAlignment) const;

  // Has so many entries from now on, and has all of them refresh.
  void SetLength(int32_t len);
  void UpdateData();

  void AddItem() { AddItemAt(GetCount()); }
  // The new entry is shown last, whatever its index. Those after it keep their indices and names.
  void AddItemAt(int32_t index);
  void RemoveItemRange(int32_t start, int32_t count);
  // Also ends the making of more.
  void RemoveAll();
  // Keeps entries that are removed, with their tables, for the next that are needed. They wait below the
  // child "pool", which is off.
  void UseObjectPool(bool value);

  int32_t GetCount() const { return static_cast<int32_t>(items.size()); }
  // The table of an entry. Raises if there is none.
  platform::LuaTableRef GetItem(int32_t index) const;

  // Of the selected entry, or -1. To set it calls nobody.
  int32_t GetSelectedIndex() const { return selection.Get() ? selection.Get()->Index : -1; }
  void SetSelectedIndex(int32_t index);

  std::string luaItemType;

 protected:
  void OnCreated() override;

 private:
  void SetUpPool();
  void Introduce(platform::Ref<LuaUIListItem> item, int32_t index);
  void Dismiss(platform::Ref<LuaUIListItem> item);

  void OnItemClicked(platform::Ref<LuaUIListItem> item, int32_t index);
  bool Has(platform::Ref<LuaUIListItem> item) const;

  platform::Ref<platform::SceneObject> itemTemplate;
  ui::ItemMaker maker{ui::ItemMaker::Waiting::BelowObject};
  std::vector<platform::Ref<LuaUIListItem>> items;
  ui::ItemSelection selection{ui::ItemSelection::Shown::OnlyByFlag};
  ui::ItemRuns runs;
};

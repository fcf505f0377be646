#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "ui/lists/item_content.h"
#include "ui/lists/item_maker.h"
#include "ui/lists/item_selection.h"
#include "ui/lists/lua_ui_list_item.h"

// A list, whose child "item" is the template of an entry. A script says how many entries there are. Each has
// a table of the class `luaItemType`, which is asked for its data only while the entry is in view.
class LuaUIList : public ui::ItemContent {
 public:
  static constexpr std::string_view ITEM_PREFIX = "item_";  // of the objects' names

  LuaUIList() = default;

  // From the next layout on, so many columns and rows are filled before the next block of such begins. Below
  // 0 is without end.
  virtual void SetDirection(LuaUIListDirection direction, int32_t leftToRightCount, int32_t topToDownCount);
  // Of entries that are made from now on.
  void SetItemAnimType(ListItemAnimType itemAnimType) { animationOfNew = itemAnimType; }

  // Has so many entries from now on, and has all of them refresh. A list on show makes only `countPerFrame`
  // new ones in a frame, unless that is 0. Its table hears "OnAllItemCreated" when all are there.
  void SetLength(int32_t len, int32_t countPerFrame);
  // Also true for a list that was hidden while it made them. It goes on when it shows again.
  bool IsCreating() const { return isCreating; }

  // Gives whether the entry has been in use before.
  bool AddItem(bool layoutImmediately) { return AddItemAt(GetCount(), layoutImmediately); }
  bool AddItemAt(int32_t index, bool layoutImmediately);
  void RemoveItemAt(int32_t index) { RemoveItemRange(index, 1); }
  void RemoveItemRange(int32_t start, int32_t count);
  // Also ends the making of more.
  void RemoveAll();
  // Keeps entries that are removed, with their tables, for the next that are needed.
  void UseObjectPool(bool value) { maker.keepsItems = value; }
  void ClearObjectPool() { maker.DestroyWaiting(); }

  int32_t GetCount() const { return static_cast<int32_t>(items.size()); }
  // In their order. One that somebody else has destroyed stays, as null, until the next layout or length.
  const std::vector<platform::Ref<LuaUIListItem>>& GetItems() const { return items; }
  // The table of an entry, or none.
  virtual platform::LuaTableRef GetItem(int32_t index) const;
  platform::Ref<platform::SceneObject> TemplateGo() const { return itemTemplate; }

  // Has each entry refresh when it is next in view, or now.
  virtual void SetAllItemDirty();
  void RefreshAllItemData();
  // Without their agents entries refresh only by `RefreshAllItemData`, and stay shown or hidden as they are.
  void SetListItemRenderingAgent(bool enable);

  // Puts all entries that are switched on into their cells, and numbers them anew.
  void DoLayout() { UpdateItemListLayout(); }
  void MoveToTop();
  void MoveToBottom();
  bool InBottom() const;

  // Of the selected entry, or -1. To set it calls nobody.
  int32_t GetSelectedIndex() const { return selection.Get() ? selection.Get()->Index : -1; }
  void SetSelectedIndex(int32_t index) { selection.Select(ItemAt(index)); }

  // Tells of each click on an entry, before the list's table hears of that.
  ui::ScriptEvent<platform::Ref<LuaUIList>, platform::Ref<LuaUIListItem>> onItemClicked;
  // A click has selected another entry, of this index.
  ui::ScriptEvent<platform::Ref<LuaUIList>, int32_t> onSelectedIndexChanged;

  std::string luaItemType;
  int32_t clickSoundId = 1;  // 0 or less is silence

 protected:
  // Says where entries wait that are kept for reuse.
  explicit LuaUIList(ui::ItemMaker::Waiting place) : maker(place) {}

  // Makes the template ready to be copied.
  virtual void InitItemTemplate(platform::SceneObject& item);
  virtual platform::Ref<LuaUIListItem> CreateItemEx();
  // For `CreateItemEx`: an entry with a component of that class, which is `LuaUIListItem` or derived from it.
  platform::Ref<LuaUIListItem> CreateItemOf(const std::type_info& itemClass);
  virtual void ReleaseItemEx(LuaUIListItem& item) { maker.Dismiss(platform::Ref(item)); }
  virtual platform::Ref<ListItemRenderingAgent> GetOrAddAgent(LuaUIListItem& item);
  // Gives an entry its index, and a name after that.
  static void Number(LuaUIListItem& item, int32_t index);

  virtual void UpdateItemListLayout();
  // Places one entry while others are still to come. The content follows the first of each frame.
  virtual void UpdateItemListLayoutByIndex(int32_t index);
  // The same without a word to scroll views.
  void PlaceNewItem(int32_t index);
  // Whether the entry has the same data as when its index was this one.
  virtual bool StillShows(const LuaUIListItem& /*item*/, int32_t /*index*/) const { return true; }
  // The cell of the first entry.
  virtual int32_t OffsetItemCount() const { return 0; }
  // Puts the entry's pivot so far to the right of the upper left corner of the content, and below it. Gives
  // the size of a content that ends with this entry.
  virtual platform::Vector2 Put(LuaUIListItem& item, int32_t index, platform::Vector2 place);
  virtual void SetContentSize(platform::Vector2 size) { content->SetSize(size); }
  // They follow the size of the content.
  static void TellScrollViews();

  // Ends the present run, with those entries in their places that it has made. The caller's own begins.
  ui::ItemRun StopCreateItem();
  // Makes so many more and lays all out, at once or over frames. False if the caller has nothing more to do:
  // a list that goes on over frames finishes by itself, and so does who has begun another run.
  bool MakeItems(ui::ItemRun run, int32_t count, int32_t countPerFrame);
  // Has all entries refresh, and tells the list's table that they are there.
  void FinishLength(ui::ItemRun run);
  // As `RemoveItemRange`, but leaves the others in their places.
  void TakeAway(int32_t start, int32_t count);
  platform::Ref<LuaUIListItem> ItemAt(int32_t index) const;

  ui::ItemSelection selection;
  std::vector<platform::Ref<LuaUIListItem>> items;
  int32_t length = 0;  // of the data, as it was last set

 private:
  void SetUp() final;

  void CreateItems(ui::ItemRun run) final;
  bool MakeItem(ui::ItemRun run);
  bool EndCreation(ui::ItemRun run);
  void TellOfItems();
  void Introduce(platform::Ref<LuaUIListItem> item, int32_t index);
  void Take(LuaUIListItem& item, int32_t index);
  void Dismiss(platform::Ref<LuaUIListItem> item);
  void MoveTo(platform::Vector2 place);
  platform::Vector2 GetBottom() const;

  void OnItemClicked(platform::Ref<LuaUIListItem> item, int32_t index);
  bool Has(platform::Ref<LuaUIListItem> item) const;

  ui::ItemMaker maker;
  platform::Ref<platform::SceneObject> itemTemplate;
  ListItemAnimType animationOfNew = ListItemAnimType::None;

  int32_t missing = 0;  // entries that the present run has yet to make
};

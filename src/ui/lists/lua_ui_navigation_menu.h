#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/lists/item_content.h"
#include "ui/lists/item_maker.h"
#include "ui/lists/item_selection.h"
#include "ui/lists/lua_ui_navigation_menu_item.h"

// A menu of two levels: a column of heads, below each of which its group opens. It takes the size of what is
// open. Its children "FirstLevelItem" and "SecondLevelItem" are the templates; "Image_SecondLevelBg", which
// may be missing, lies behind an open group.
class LuaUINavigationMenu final : public ui::ItemContent {
 public:
  using Item = platform::Ref<LuaUINavigationMenuItem>;

  static constexpr std::string_view FIRST_LEVEL_ITEM_PREFIX = "FItem_";  // of the objects' names
  static constexpr std::string_view SECOND_LEVEL_ITEM_PREFIX = "SItem_";

  // Whether a group that opens closes the others, and whether a click on its head opens and closes it.
  void SetOnlyOneFItemExpand(bool value) { onlyOneExpands = value; }
  void SetAutoExpand(bool value) { expandsByClick = value; }

  // Adds a closed group for each length, which counts the head, too. A menu on show makes only
  // `countPerFrame` new entries of groups in a frame, unless that is 0. Its table hears "OnAllItemCreated"
  // when all are there. The heads come before those that the menu already has, so call `RemoveAll` first.
  void SetDataList(std::vector<int32_t> lengthArray, int32_t countPerFrame);
  // Also ends the making of more.
  void RemoveAll();
  // Keeps entries that are removed, with their tables, for the next that are needed.
  void UseObjectPool(bool value);
  void ClearObjectPool();

  // The table of an entry, or none.
  platform::LuaTableRef GetFItem(int32_t index) const;
  platform::LuaTableRef GetSItem(int32_t fIndex, int32_t sIndex) const;
  // The heads. One that somebody else has destroyed stays, as null.
  const std::vector<Item>& GetFItems() const { return heads; }

  // Opens the group, or closes it.
  void ExpandFItems(int32_t findex);
  bool IsExpandFItem(int32_t findex) const;
  // The same as a click on that head.
  void SelectFItem(int32_t findex);
  // {FIndex, SIndex} of the entry of a group that was clicked last.
  std::optional<std::vector<int32_t>> GetSelectedIndex() const;

  // Tell of each click, before the menu's table hears of that.
  ui::ScriptEvent<platform::Ref<LuaUINavigationMenu>, Item> onFItemClicked, onSItemClicked;
  // A head was clicked; a click has selected another entry of a group.
  ui::ScriptEvent<platform::Ref<LuaUINavigationMenu>, std::vector<int32_t>> onSelectedFIndexChanged,
      onSelectedSIndexChanged;

  std::string luaFItemType, luaSItemType;

 private:
  // Where an entry belongs. `place` is -1 for the head of the group.
  struct Seat {
    int32_t group;
    int32_t place;
  };
  // All that the two levels don't have in common.
  struct Level {
    ui::ItemMaker maker;
    platform::Ref<platform::SceneObject> itemTemplate;
    float height = 0;  // of the template
  };

  void SetUp() override;
  void SetUp(Level& level, std::string_view child) const;

  void CreateItems(ui::ItemRun run) override;
  void FinishDataList(ui::ItemRun run);
  // Gives whether it cost an entry of a group that was not there before.
  bool AddMissing(ui::ItemRun run);
  bool AddItem(Seat seat);
  Item Make(Seat seat);
  void Introduce(Item item, Seat seat);
  void Take(Item item, Seat seat);
  void Dismiss(Item item);

  void UpdateLayout();
  // Lays the background behind these, or hides it.
  void PutBackground(const std::vector<Item>* group);

  void CheckGroup(int32_t findex) const;
  bool Has(platform::Ref<LuaUIListItem> item) const;
  void OnFItemClicked(Item item, std::vector<int32_t> index);
  void OnSItemClicked(Item item, std::vector<int32_t> index);

  Level first, second;
  platform::Ref<platform::UiRect> background;

  std::vector<Item> heads;
  std::vector<bool> areOpen;               // the groups of these
  std::vector<std::vector<Item>> members;  // of the groups. The last ones may have no row
  ui::ItemSelection selection{ui::ItemSelection::Shown::OnlyByFlag};
  bool onlyOneExpands = false;
  bool expandsByClick = true;

  std::deque<Seat> missing;  // those that the present run has yet to fill
};

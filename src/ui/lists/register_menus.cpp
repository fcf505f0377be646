#include "platform/script/binding.h"
#include "ui/lists/lua_ui_grid_layout_group.h"
#include "ui/lists/lua_ui_grid_layout_group_item.h"
#include "ui/lists/lua_ui_layout_element.h"
#include "ui/lists/lua_ui_navigation_menu.h"
#include "ui/lists/register_event.h"
#include "ui/register_types.h"

namespace {
using namespace platform;
using ui::RegisterEvent;

void RegisterMenuItem(TypeRegistry& types) {
  using ItemType = LuaUINavigationMenuItemType;
  types.AddEnum<ItemType>("LuaUINavigationMenuItemType",
                          {{"FirstLevel", ItemType::FirstLevel}, {"SecondLevel", ItemType::SecondLevel}});
  RegisterEvent<Ref<LuaUINavigationMenuItem>, std::vector<int32_t>>(types, "MenuItemEvent");
  types.Add<LuaUINavigationMenuItem, LuaUIListItem>("LuaUINavigationMenuItem")
      .Field("onClick", &LuaUINavigationMenuItem::onClick)
      .Field("ItemType", &LuaUINavigationMenuItem::ItemType)
      .Field("FIndex", &LuaUINavigationMenuItem::FIndex)
      .Field("SIndex", &LuaUINavigationMenuItem::SIndex)
      .Method("SimulateClick", &LuaUINavigationMenuItem::SimulateClick);
}

void RegisterMenu(TypeRegistry& types) {
  RegisterEvent<Ref<LuaUINavigationMenu>, std::vector<int32_t>>(types, "MenuSelectionEvent");
  RegisterEvent<Ref<LuaUINavigationMenu>, Ref<LuaUINavigationMenuItem>>(types, "MenuClickEvent");
  const auto ofCells = [](auto member) {
    return [member](const LuaUINavigationMenu& menu) { return std::invoke(member, menu.GetCells()); };
  };
  types.Add<LuaUINavigationMenu, LuaUIComponent>("LuaUINavigationMenu")
      .Constant("FIRST_LEVEL_ITEM_PREFIX", LuaUINavigationMenu::FIRST_LEVEL_ITEM_PREFIX)
      .Constant("SECOND_LEVEL_ITEM_PREFIX", LuaUINavigationMenu::SECOND_LEVEL_ITEM_PREFIX)
      .Field("luaFItemType", &LuaUINavigationMenu::luaFItemType)
      .Field("luaSItemType", &LuaUINavigationMenu::luaSItemType)
      .Field("isItemAddRenderingAgent", &LuaUINavigationMenu::isItemAddRenderingAgent)
      .Field("onFItemClicked", &LuaUINavigationMenu::onFItemClicked)
      .Field("onSItemClicked", &LuaUINavigationMenu::onSItemClicked)
      .Field("onSelectedFIndexChanged", &LuaUINavigationMenu::onSelectedFIndexChanged)
      .Field("onSelectedSIndexChanged", &LuaUINavigationMenu::onSelectedSIndexChanged)
      .Property("SelectedIndex", &LuaUINavigationMenu::GetSelectedIndex)
      .Property("FItemList", &LuaUINavigationMenu::GetFItems)
      .Property("Padding", ofCells(&ui::ListCells::padding))
      .Property("TopToDownGap", ofCells(&ui::ListCells::rowGap))
      .Property("LeftToRightGap", ofCells(&ui::ListCells::columnGap))
      .Method("SetPadding", &LuaUINavigationMenu::SetPadding)
      .Method("SetGap", &LuaUINavigationMenu::SetGap)
      .Method("SetOnlyOneFItemExpand", &LuaUINavigationMenu::SetOnlyOneFItemExpand)
      .Method("SetAutoExpand", &LuaUINavigationMenu::SetAutoExpand)
      .Method("SetDataList", &LuaUINavigationMenu::SetDataList, 0)
      .Method("SelectFItem", &LuaUINavigationMenu::SelectFItem)
      .Method("ExpandFItems", &LuaUINavigationMenu::ExpandFItems)
      .Method("isExpandFItem", &LuaUINavigationMenu::IsExpandFItem)
      .Method("RemoveAll", &LuaUINavigationMenu::RemoveAll)
      .Method("GetFItem", &LuaUINavigationMenu::GetFItem)
      .Method("GetSItem", &LuaUINavigationMenu::GetSItem)
      .Method("UseObjectPool", &LuaUINavigationMenu::UseObjectPool)
      .Method("ClearObjectPool", &LuaUINavigationMenu::ClearObjectPool);
}

void RegisterGrid(TypeRegistry& types) {
  types.Add<LuaUIGridLayoutGroup, LuaUIComponent>("LuaUIGridLayoutGroup")
      .Constant("ITEM_PREFIX", LuaUIGridLayoutGroup::ITEM_PREFIX)
      .Field("luaItemType", &LuaUIGridLayoutGroup::luaItemType)
      .Property("SelectedIndex", &LuaUIGridLayoutGroup::GetSelectedIndex,
                &LuaUIGridLayoutGroup::SetSelectedIndex)
      .Method("SetChildAlignment", &LuaUIGridLayoutGroup::SetChildAlignment)
      .Method("SetLength", &LuaUIGridLayoutGroup::SetLength)
      .Method("UpdateData", &LuaUIGridLayoutGroup::UpdateData)
      .Method("AddItem", &LuaUIGridLayoutGroup::AddItem)
      .Method("AddItemAt", &LuaUIGridLayoutGroup::AddItemAt)
      .Method("RemoveItemRange", &LuaUIGridLayoutGroup::RemoveItemRange)
      .Method("RemoveAll", &LuaUIGridLayoutGroup::RemoveAll)
      .Method("GetItem", &LuaUIGridLayoutGroup::GetItem)
      .Method("UseObjectPool", &LuaUIGridLayoutGroup::UseObjectPool);

  RegisterEvent<Ref<LuaUIGridLayoutGroupItem>, int32_t>(types, "GridItemEvent");
  const auto nothing = [](const LuaUIGridLayoutGroupItem&) {};
  types.Add<LuaUIGridLayoutGroupItem, LuaUIComponent>("LuaUIGridLayoutGroupItem")
      .Field("onClick", &LuaUIGridLayoutGroupItem::onClick)
      .Field("Index", &LuaUIGridLayoutGroupItem::Index)
      .Field("IsSelected", &LuaUIGridLayoutGroupItem::IsSelected)
      .Method("DoRefreshData", &LuaUIGridLayoutGroupItem::DoRefreshData)
      .Method("SetBelongList", &LuaUIGridLayoutGroupItem::SetBelongList)
      .Method("OnPointerDown", &LuaUIGridLayoutGroupItem::OnPressed)
      .Method("OnPointerClick", &LuaUIGridLayoutGroupItem::OnClicked)
      .Method("Show", nothing)
      .Method("Hide", nothing)
      .Method("Dispose", nothing);
}
}  // namespace

void ui::RegisterMenus(TypeRegistry& types) {
  RegisterMenuItem(types);
  RegisterMenu(types);
  RegisterGrid(types);
  types.Add<LuaUILayoutElement, LuaUIComponent>("LuaUILayoutElement")
      .Method("SetIgnoreLayout", &LuaUILayoutElement::SetIgnoreLayout);
}

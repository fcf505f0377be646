#include "platform/script/binding.h"
#include "ui/lists/list_item_rendering_agent.h"
#include "ui/lists/lua_ui_list.h"
#include "ui/lists/register_event.h"
#include "ui/lists/x_list.h"
#include "ui/register_types.h"

namespace {
using namespace platform;
using ui::RegisterEvent;

void RegisterVocabulary(TypeRegistry& types) {
  types.AddEnum<LuaUIListDirection>("LuaUIListDirection", {{"TopToDown", LuaUIListDirection::TopToDown},
                                                           {"LeftToRight", LuaUIListDirection::LeftToRight}});
  types.AddEnum<ListItemAnimType>(
      "ListItemAnimType", {{"None", ListItemAnimType::None}, {"DownToUp", ListItemAnimType::DownToUp}});
  types.Add<LuaUIListPadding>("LuaUIListPadding")
      .Field("top", &LuaUIListPadding::top)
      .Field("right", &LuaUIListPadding::right)
      .Field("bottom", &LuaUIListPadding::bottom)
      .Field("left", &LuaUIListPadding::left);
}

void RegisterItem(TypeRegistry& types) {
  RegisterEvent<Ref<LuaUIListItem>, int32_t>(types, "ListItemEvent");
  types.Add<ListItemRenderingAgent, Component>("ListItemRenderingAgent");
  types.Add<LuaUIListItem, LuaUIComponent>("LuaUIListItem")
      .Field("onClick", &LuaUIListItem::onClick)
      .Field("Index", &LuaUIListItem::Index)
      .Field("ID", &LuaUIListItem::ID)
      .Field("IsSelected", &LuaUIListItem::IsSelected)
      .Field("animType", &LuaUIListItem::animType)
      .Field("renderingAgent", &LuaUIListItem::renderingAgent)
      .Field("fromPool", &LuaUIListItem::fromPool)
      .Property("rect", &LuaUIListItem::GetRect)
      .Method("SetNeedVisibleCallBack", &LuaUIListItem::SetNeedVisibleCallBack)
      .Method("CallVisible", &LuaUIListItem::CallVisible)
      .Method("SetDataDirty", &LuaUIListItem::SetDataDirty)
      .Method("DoRefreshData", &LuaUIListItem::DoRefreshData)
      .Method("SetBelongList", &LuaUIListItem::SetBelongList)
      .Method("SetItemSelected", &LuaUIListItem::SetItemSelected)
      .Method("SimulateClick", &LuaUIListItem::SimulateClick)
      .Method("OnPointerDown", &LuaUIListItem::OnPressed)
      .Method("OnPointerClick", &LuaUIListItem::OnClicked)
      .Method("Show", &LuaUIListItem::Show)
      .Method("Hide", &LuaUIListItem::Hide)
      .Method("Dispose", &LuaUIListItem::Dispose);
}

void RegisterList(TypeRegistry& types) {
  RegisterEvent<Ref<LuaUIList>, int32_t>(types, "ListSelectionEvent");
  RegisterEvent<Ref<LuaUIList>, Ref<LuaUIListItem>>(types, "ListClickEvent");
  const auto ofCells = [](auto member) {
    return [member](const LuaUIList& list) { return std::invoke(member, list.GetCells()); };
  };
  types.Add<LuaUIList, LuaUIComponent>("LuaUIList")
      .Constant("ITEM_PREFIX", LuaUIList::ITEM_PREFIX)
      .Field("luaItemType", &LuaUIList::luaItemType)
      .Field("clickSoundId", &LuaUIList::clickSoundId)
      .Field("isItemAddRenderingAgent", &LuaUIList::isItemAddRenderingAgent)
      .Field("onItemClicked", &LuaUIList::onItemClicked)
      .Field("onSelectedIndexChanged", &LuaUIList::onSelectedIndexChanged)
      .Property("SelectedIndex", &LuaUIList::GetSelectedIndex, &LuaUIList::SetSelectedIndex)
      .Property("ItemList", &LuaUIList::GetItems)
      .Property("Padding", ofCells(&ui::ListCells::padding))
      .Property("TopToDownGap", ofCells(&ui::ListCells::rowGap))
      .Property("LeftToRightGap", ofCells(&ui::ListCells::columnGap))
      .Property("TopToDownCount", ofCells(&ui::ListCells::GetRows))
      .Property("LeftToRightCount", ofCells(&ui::ListCells::GetColumns))
      .Property("ItemSize", ofCells(&ui::ListCells::size))
      .Method("SetPadding", &LuaUIList::SetPadding)
      .Method("SetGap", &LuaUIList::SetGap)
      .Method("SetDirection", &LuaUIList::SetDirection)
      .Method("SetItemAnimType", &LuaUIList::SetItemAnimType)
      .Method("SetLength", &LuaUIList::SetLength)
      .Method("AddItem", &LuaUIList::AddItem)
      .Method("AddItemAt", &LuaUIList::AddItemAt)
      .Method("RemoveItemAt", &LuaUIList::RemoveItemAt)
      .Method("RemoveItemRange", &LuaUIList::RemoveItemRange)
      .Method("RemoveAll", &LuaUIList::RemoveAll)
      .Method("GetItem", &LuaUIList::GetItem)
      .Method("SetAllItemDirty", &LuaUIList::SetAllItemDirty)
      .Method("RefreshAllItemData", &LuaUIList::RefreshAllItemData)
      .Method("SetListItemRenderingAgent", &LuaUIList::SetListItemRenderingAgent)
      .Method("UseObjectPool", &LuaUIList::UseObjectPool)
      .Method("ClearObjectPool", &LuaUIList::ClearObjectPool)
      .Method("DoLayout", &LuaUIList::DoLayout)
      .Method("TemplateGo", &LuaUIList::TemplateGo)
      .Method("MoveToTop", &LuaUIList::MoveToTop)
      .Method("MoveToBottom", &LuaUIList::MoveToBottom)
      .Method("InBottom", &LuaUIList::InBottom);
}
}  // namespace

void ui::RegisterLists(TypeRegistry& types) {
  RegisterVocabulary(types);
  RegisterItem(types);
  RegisterList(types);
  types.Add<XList, XContainer>("XList").Saved("isItemAddRenderingAgent", &XList::isItemAddRenderingAgent);
}

#include "platform/script/binding.h"
#include "ui/lists/lua_ui_complex_list.h"
#include "ui/lists/lua_ui_mult_layer_list.h"
#include "ui/lists/lua_ui_pageable_list.h"
#include "ui/register_types.h"

// Where a row has the name of one of the base list, scripts reach this one.
void ui::RegisterListVariants(platform::TypeRegistry& types) {
  types.Add<LuaUIComplexList, LuaUIList>("LuaUIComplexList")
      .Method("AddItems", &LuaUIComplexList::AddItems)
      .Method("RemoveItemAt", &LuaUIComplexList::DropItemAt)
      .Method("RemoveItemRange", &LuaUIComplexList::DropItemRange)
      .Method("SetItemDirtyAt", &LuaUIComplexList::SetItemDirtyAt)
      .Method("RefreshAllDirtyItem", &LuaUIComplexList::RefreshAllDirtyItem);

  types.Add<LuaUIMultLayerList, LuaUIList>("LuaUIMultLayerList");
  types.Add<LuaUIMultLayerListItem, LuaUIListItem>("LuaUIMultLayerListItem")
      .Field("isExtended", &LuaUIMultLayerListItem::isExtended)
      .Method("PackUpItem", &LuaUIMultLayerListItem::PackUpItem)
      .Method("ActiveItem", &LuaUIMultLayerListItem::ActiveItem)
      .Method("GetRectTransform", &LuaUIMultLayerListItem::GetRect)
      .Method("SetGroupLocalPostion", &LuaUIMultLayerListItem::SetGroupLocalPostion)
      .Method("SetItemName", &LuaUIMultLayerListItem::SetItemName)
      .Method("GetLayerByIndex", &LuaUIMultLayerListItem::GetLayerByIndex)
      .Method("GetAllLayerItem", &LuaUIMultLayerListItem::GetAllLayerItem);

  using Limit = LuaUIPageableList::Limit;
  types.Add<LuaUIPageableList, LuaUIList>("LuaUIPageableList")
      .Field("MAX_DIRECTION_COUNT", &Limit::MAX_DIRECTION_COUNT, Limit::Instance)
      .Property("CurrentPage", &LuaUIPageableList::GetCurrentPage, &LuaUIPageableList::SetCurrentPage)
      .Method("SetLength", &LuaUIPageableList::SetData);
}

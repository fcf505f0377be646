#include "ui/lists/lua_ui_grid_layout_group_item.h"

#include "platform/ui/pointers.h"
#include "ui/lists/entry_methods.h"

using namespace platform;

void LuaUIGridLayoutGroupItem::DoRefreshData() { CallFunction(ui::EntryMethods::Instance().refresh); }

void LuaUIGridLayoutGroupItem::SetBelongList(const LuaTableRef& belongList) {
  CallFunction(ui::EntryMethods::Instance().belongList, belongList);
}

void LuaUIGridLayoutGroupItem::OnPressed(const Pointer& /*pointer*/) {
  Pointers::Instance().Select(GetOwner());
}

void LuaUIGridLayoutGroupItem::OnClicked(const Pointer& pointer) {
  if (!pointer.isDragging) onClick.Raise(this, Index);
}

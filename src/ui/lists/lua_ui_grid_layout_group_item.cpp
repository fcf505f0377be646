#include "ui/lists/lua_ui_grid_layout_group_item.h"

#include "foundation/text/a10001.h"
#include "platform/ui/pointers.h"

using namespace platform;

namespace {
struct GridItemNames : foundation::Names<GridItemNames> {
  const std::string refresh = Text(20134);
  const std::string belongList = Text(20135);
};
}  // namespace

void LuaUIGridLayoutGroupItem::DoRefreshData() { CallFunction(GridItemNames::Instance().refresh); }

void LuaUIGridLayoutGroupItem::SetBelongList(const LuaTableRef& belongList) {
  CallFunction(GridItemNames::Instance().belongList, belongList);
}

void LuaUIGridLayoutGroupItem::OnPressed(const Pointer& /*pointer*/) {
  Pointers::Instance().Select(GetOwner());
}

void LuaUIGridLayoutGroupItem::OnClicked(const Pointer& pointer) {
  if (!pointer.isDragging) onClick.Raise(this, Index);
}

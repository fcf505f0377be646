#include "ui/lists/lua_ui_roller_item.h"

#include "foundation/text/a10001.h"

namespace {
struct RollerItemNames : foundation::Names<RollerItemNames> {
  const std::string refresh = Text(20134);
  const std::string belongList = Text(20135);
};
}  // namespace

void LuaUIRollerItem::DoRefreshData() { CallFunction(RollerItemNames::Instance().refresh); }

void LuaUIRollerItem::SetBelongList(const platform::LuaTableRef& belongList) {
  CallFunction(RollerItemNames::Instance().belongList, belongList);
}

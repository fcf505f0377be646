#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/widgets/lua_ui_scroll_page.h"

void ui::RegisterPages(platform::TypeRegistry& types) {
  types.Add<XScrollPage, XContainer>("XScrollPage");

  const auto ofPages = [](auto member) {
    return [member](const LuaUIScrollPage& widget) { return (widget.GetControl().*member)(); };
  };
  const auto setOfPages = [](auto member) {
    return [member](LuaUIScrollPage& widget, int32_t value) { (widget.GetControl().*member)(value); };
  };
  types.Add<LuaUIScrollPage, LuaUIComponent>("LuaUIScrollPage")
      .Property("TotalPage", ofPages(&XScrollPage::GetTotalPage), setOfPages(&XScrollPage::SetTotalPage))
      .Property("CurrentPage", ofPages(&XScrollPage::GetCurrentPage),
                setOfPages(&XScrollPage::SetCurrentPage));
}

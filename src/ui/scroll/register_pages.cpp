#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/scroll/vorn_list.h"
#include "ui/widgets/lua_ui_scroll_page.h"

void ui::RegisterPages(platform::TypeRegistry& types) {
  types.Add<XScrollPage, XContainer>("XScrollPage");
  types.Add<VornDraggable, platform::Component>("VornDraggable")
      .Saved("dragRoot", &VornDraggable::dragRoot)
      .Saved("isHorizon", &VornDraggable::isHorizon)
      .Saved("isNeedCorrect", &VornDraggable::isNeedCorrect)
      .Saved("minX", &VornDraggable::minX)
      .Saved("maxX", &VornDraggable::maxX)
      .Saved("minY", &VornDraggable::minY)
      .Saved("maxY", &VornDraggable::maxY);
  types.Add<VornList, platform::Component>("VornList")
      .Saved("contentRoot", &VornList::contentRoot)
      .Saved("moveRoot", &VornList::moveRoot)
      .Saved("isHorizon", &VornList::isHorizon)
      .Saved("gap", &VornList::gap)
      .Saved("numPerPage", &VornList::numPerPage)
      .Saved("gridTemplate", &VornList::gridTemplate)
      .Saved("isToggleGroup", &VornList::isToggleGroup)
      .Saved("isMovePage", &VornList::isMovePage)
      .Saved("TestLoadGridNum", &VornList::TestLoadGridNum)
      .Saved("isGrid", &VornList::isGrid);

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

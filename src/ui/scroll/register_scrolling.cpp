#include "platform/script/binding.h"
#include "ui/container/x_3d_group.h"
#include "ui/register_types.h"
#include "ui/scroll/k_scroll_view_content.h"
#include "ui/widgets/lua_ui_scroll_view.h"

namespace {
// Sets a field of the scroll rect.
template <auto Field> void Set(const XScrollView& view, bool on) {
  if (const platform::Ref<XScrollRect> scrollRect = view.GetScrollRect()) (*scrollRect).*Field = on;
}
}  // namespace

void ui::RegisterScrolling(platform::TypeRegistry& types) {
  types.Add<XBaseScrollRect, platform::ScrollRect>("XBaseScrollRect");
  types.Add<XScrollRect, XBaseScrollRect>("XScrollRect")
      .Saved("checkEnded", &XScrollRect::checkEnded)
      .Saved("Draggable", &XScrollRect::Draggable);
  types.Add<ScrollViewArrow, XContainer>("ScrollViewArrow").Saved("HideRate", &ScrollViewArrow::HideRate);
  types.Add<XScrollView, XContainer>("XScrollView");
  types.Add<KScrollViewContent, platform::Component>("KScrollViewContent")
      .Saved("maskGo", &KScrollViewContent::maskGo)
      .Saved("arrowGo", &KScrollViewContent::arrowGo);
  types.Add<X3DGroup, XBaseScrollRect>("X3DGroup");
  types.Add<X3DGroupItem, platform::Component>("X3DGroupItem");

  types.Add<LuaUIScrollView, LuaUIComponent>("LuaUIScrollView")
      .Part(&LuaUIScrollView::GetControl)
      .Method("SetScrollRectState", &XScrollView::SetScrollRectState)
      .Method("SetScrollRectEnable", &XScrollView::SetScrollRectState)
      .Method("SetHorizontalMove", &Set<&XScrollRect::horizontal>)
      .Method("SetVerticalMove", &Set<&XScrollRect::vertical>)
      .Method("SetCheckEnded", &Set<&XScrollRect::checkEnded>)
      .Method("RefreshContent", &XScrollView::RefreshContent)
      .Method("ResetContentPosition", &XScrollView::ResetContentPosition)
      .Method("ResetMaskSize", &XScrollView::ResetMaskSize)
      .Method("UpdateArrow", &XScrollView::UpdateArrow);
}

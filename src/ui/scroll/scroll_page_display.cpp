#include "ui/scroll/scroll_page_display.h"

#include <any>
#include <vector>

#include "foundation/log/logger_helper.h"
#include "ui/scroll/scroll_page_display_list_item.h"

using namespace platform;

void ScrollPageDisplay::SetTotalPage(int32_t total, const UiRect& view, bool isSpread) {
  constexpr int32_t Gap = 10;

  dots = GetOwner().Get<XList>();
  if (!dots) return LoggerHelper::Error(foundation::WithoutStack("{0} has no XList"), Describe());
  dots->StopAllRoutines();  // there may be dots to come for the former pages
  dots->RemoveAll();
  dots->cells.SetDirection(LuaUIListDirection::LeftToRight, -1, 1);
  dots->cells.columnGap = Gap;
  dots->SetDataList(ItemOf<ScrollPageDisplayListItem>, std::vector<std::any>(total), isSpread ? 1 : 0);
  SetCurrentPage(currentPage);

  const float width = total * (dots->cells.size.x + Gap) - Gap;
  UiRect& row = UiRect::Of(GetOwner());
  row.SetAnchoredPosition(
      {view.GetAnchoredPosition().x + (view.GetRect().width - width) / 2, row.GetAnchoredPosition().y});
}

void ScrollPageDisplay::SetCurrentPage(int32_t page) {
  currentPage = page;
  if (dots) dots->SetSelectedIndex(page);
}

void ScrollPageDisplay::OnLateFrame() { SetCurrentPage(currentPage); }

#include "ui/scroll/x_scroll_page.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/text/a10001.h"
#include "platform/core/error.h"
#include "ui/lists/lua_ui_pageable_list.h"

using namespace platform;

namespace {
struct PageNames : foundation::Names<PageNames> {
  const std::string arrow = Text(20209);
  const std::string pager = Text(20210);
  const std::string Mask = Text(20133);
  const std::string Mask_Content = Text(20211);
};
}  // namespace

void XScrollPage::OnCreated() {
  const PageNames& names = PageNames::Instance();
  arrows = AddChildComponent<ScrollPageArrow>(names.arrow);
  dots = AddChildComponent<ScrollPageDisplay>(names.pager);
  view = GetChildComponent<UiRect>(names.Mask);
  content = GetChildComponent<UiRect>(names.Mask_Content);
  if (!view || !content) throw Error("there is no \"{}\"", view ? names.Mask_Content : names.Mask);
}

void XScrollPage::SetTotalPage(int32_t value) {
  const int32_t total = std::max(value, 0);
  const bool isOther = std::exchange(totalPage, total) != total;
  if (isOther && dots && view) dots->SetTotalPage(total, *view, createsPagerByCoroutine);
  if (total > 0 && currentPage >= total) return SetCurrentPage(total - 1);
  if (arrows) arrows->UpdateArrow(currentPage, total);
}

void XScrollPage::SetCurrentPage(int32_t value) {
  const int32_t page = std::max(std::min(value, totalPage - 1), 0);
  if (CanMove()) MoveTo(GetPlace(page));
  ShowPage(page);
}

void XScrollPage::ShowPage(int32_t page) {
  currentPage = page;
  if (arrows) arrows->UpdateArrow(page, totalPage);
  if (dots) dots->SetCurrentPage(page);
  const Ref<LuaUIPageableList> list = content ? content->GetOwner().Get<LuaUIPageableList>() : nullptr;
  if (list) list->SetCurrentPage(page);
}

bool XScrollPage::CanMove() const { return totalPage > 0 && content && view && view->GetRect().width > 0; }

float XScrollPage::GetPlace(int32_t page) const { return RoundEven(-page * view->GetRect().width); }

void XScrollPage::MoveTo(float x) const {
  content->SetAnchoredPosition({x, content->GetAnchoredPosition().y});
}

void XScrollPage::OnDragBegan(const Pointer& pointer) {
  if (!pointer.IsPrimary() || !isDraggable || finger || !CanMove()) return;
  finger = pointer.id;
  contentStart = content->GetAnchoredPosition().x;
}

void XScrollPage::OnDragged(const Pointer& pointer) {
  if (finger != pointer.id || !isDraggable || !CanMove()) return;
  const auto start = view->ScreenToLocal(pointer.pressPosition, pointer.pressCamera);
  const auto end = view->ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!start || !end) return;
  way = end->x - start->x;
  const float x = contentStart + way;
  MoveTo(isClamped ? std::clamp(x, GetPlace(totalPage - 1), GetPlace(0)) : x);
}

// However short it was, a drag turns a page.
void XScrollPage::OnDragEnded(const Pointer& pointer) {
  if (finger != pointer.id) return;
  finger.reset();
  if (!CanMove()) return;
  const int32_t last = totalPage - 1;
  if (way < 0) {
    request = currentPage < last ? nullptr : &XScrollPage::onRequestNextPage;
    nextPage = std::min(currentPage + 1, last);
  } else {
    request = currentPage > 0 ? nullptr : &XScrollPage::onRequestPrePage;
    nextPage = std::clamp(currentPage - 1, 0, last);
  }
  isMoving = true;
}

void XScrollPage::OnFrame() {
  if (!isMoving || !CanMove()) return;
  nextPage = std::min(nextPage, totalPage - 1);  // there may be fewer by now
  const float x = content->GetAnchoredPosition().x, goal = GetPlace(nextPage);
  const float step = (goal - x) * bounce;
  if (std::abs(step) >= 1) return MoveTo(x + step);
  MoveTo(goal);
  Land();
}

void XScrollPage::Land() {
  isMoving = false;
  if (nextPage != currentPage) {
    ShowPage(nextPage);
    if (IsAlive()) onCurrentPageChanged.Raise(this, currentPage);
  }
  if (request && IsAlive()) (this->*request).Raise(this);
}

// Nobody would hear of the end of the drag. A page that turns goes on when it is shown again.
void XScrollPage::OnDisabled() {
  if (IsDragging() && CanMove()) MoveTo(GetPlace(currentPage));
  finger.reset();
}

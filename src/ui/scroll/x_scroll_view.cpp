#include "ui/scroll/x_scroll_view.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/text/a10001.h"
#include "platform/core/error.h"
#include "platform/core/stack_trace.h"

using namespace platform;

namespace {
struct ViewNames : foundation::Names<ViewNames> {
  const std::string MaskStr = Text(20133);
  const std::string Mask_Content = Text(20211);
  const std::string ArrowStr = Text(20212);
  const std::string Text_curPage = Text(20213);
  const std::string Text_allPage = Text(20214);
  const std::string Scrollbar = Text(20215);
};

int32_t CountPages(float length, float page) {
  constexpr float Slack = 1e-4f;  // of a page; content that was placed at its end lies only about there
  return page > 0 ? ToInt(std::ceil(length / page - Slack)) : 0;
}
}  // namespace

void XScrollView::OnCreated() {
  FindParts();
  _scrollRect->horizontal = false;
  _scrollRect->vertical = true;
  UpdateContent();
  EventDispatcher::AddEventListener<&XScrollView::UpdateContent>(ListEvents::Instance().UpdateScrollViewBar,
                                                                 this);
}

void XScrollView::FindParts() {
  const ViewNames& names = ViewNames::Instance();
  const auto require = [this]<class T>(Ref<T>& part, const std::string& path) {
    part = GetChildComponent<T>(path);
    if (!part) throw Error("there is no {} at \"{}\"", ClassName(typeid(T)), path);
  };
  require(_mask, names.MaskStr);
  require(_content, names.Mask_Content);
  if (GetChild(names.Text_curPage)) {
    require(_allPage, names.Text_allPage);
    require(_curPage, names.Text_curPage);
  }
  _scrollbar = GetChildComponent<Scrollbar>(names.Scrollbar);
  if (const Ref<SceneObject> arrow = GetChild(names.ArrowStr)) _arrow = arrow->GetOrAdd<ScrollViewArrow>();
  _scrollRect = _mask->GetOwner().GetOrAdd<XScrollRect>();
  RefreshContent();
}

void XScrollView::OnEnabled() {
  if (_scrollRect) _scrollRect->valueChanged.Add<&XScrollView::OnScrollRectValueChanged>(this);
}
void XScrollView::OnDisabled() {
  if (_scrollRect) _scrollRect->valueChanged.Remove<&XScrollView::OnScrollRectValueChanged>(this);
}
void XScrollView::OnDestroyed() {
  EventDispatcher::RemoveEventListener<&XScrollView::UpdateContent>(
      ListEvents::Instance().UpdateScrollViewBar, this);
}

void XScrollView::SetScrollRectState(bool on) const {
  if (_scrollRect) _scrollRect->SetEnabled(on);
}

void XScrollView::ResetMaskSize(float x, float y) const {
  if (!_mask) return;
  _mask->SetSizeDelta({x, y});
  if (const Ref<Graphic> image = _mask->GetOwner().Get<Graphic>()) image->SetAllDirty();
}

void XScrollView::RefreshContent() const {
  if (_scrollRect) _scrollRect->content = _content ? &_content->GetOwner() : nullptr;
}

void XScrollView::ResetContentPosition() const {
  if (!HasParts()) return;
  _content->GetTransform().SetLocalPosition({});
  UpdateArrow();
  UpdateBar();
}

void XScrollView::UpdateArrow() const {
  if (_arrow && HasParts()) _arrow->UpdateArrow(*_mask, *_content, _scrollRect->vertical);
}

XScrollView::Extent XScrollView::Measure() const {
  const Vector2 mask = _mask->GetRect().Size(), content = _content->GetRect().Size();
  const Vector3 way = _content->GetTransform().GetLocalPosition() - _mask->GetTransform().GetLocalPosition();
  return _scrollRect->vertical ? Extent{mask.y, content.y, way.y - mask.y}
                               : Extent{mask.x, content.x, -way.x};
}

void XScrollView::UpdateBar() const {
  if (!_scrollbar) return;
  const auto [mask, content, before] = Measure();
  const float part = content > mask ? before / (content - mask) : 0;
  _scrollbar->SetValue(_scrollRect->vertical ? 1 - part : part);
  if (_scrollbar) _scrollbar->GetOwner().SetActive(content >= mask);
}

void XScrollView::UpdatePage() const {
  if (!_curPage) return;
  const auto [mask, content, before] = Measure();
  const int32_t total = CountPages(content, mask);
  _curPage->SetText(fmt::format("{}", std::min(total, CountPages(before + mask, mask))));
  _allPage->SetText(fmt::format("/{}", total));
}

void XScrollView::UpdateContent() {
  if (!HasParts()) return;
  UpdateArrow();
  UpdateBar();
  UpdatePage();
}

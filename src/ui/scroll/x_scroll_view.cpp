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
  scrollRect->horizontal = false;
  scrollRect->vertical = true;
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
  require(mask, names.MaskStr);
  require(content, names.Mask_Content);
  if (GetChild(names.Text_curPage)) {
    require(allPage, names.Text_allPage);
    require(curPage, names.Text_curPage);
  }
  scrollbar = GetChildComponent<Scrollbar>(names.Scrollbar);
  if (const Ref<SceneObject> part = GetChild(names.ArrowStr)) arrow = part->GetOrAdd<ScrollViewArrow>();
  scrollRect = mask->GetOwner().GetOrAdd<XScrollRect>();
  RefreshContent();
}

void XScrollView::OnEnabled() {
  if (scrollRect) scrollRect->valueChanged.Add<&XScrollView::OnScrollRectValueChanged>(this);
}
void XScrollView::OnDisabled() {
  if (scrollRect) scrollRect->valueChanged.Remove<&XScrollView::OnScrollRectValueChanged>(this);
}
void XScrollView::OnDestroyed() {
  EventDispatcher::RemoveEventListener<&XScrollView::UpdateContent>(
      ListEvents::Instance().UpdateScrollViewBar, this);
}

void XScrollView::SetScrollRectState(bool on) const {
  if (scrollRect) scrollRect->SetEnabled(on);
}

void XScrollView::ResetMaskSize(float x, float y) const {
  if (!mask) return;
  mask->SetSizeDelta({x, y});
  if (const Ref<Graphic> image = mask->GetOwner().Get<Graphic>()) image->SetAllDirty();
}

void XScrollView::RefreshContent() const {
  if (scrollRect) scrollRect->content = content ? &content->GetOwner() : nullptr;
}

// Not by the scroll rect, which may move something else, or lay the view out anew in the midst of this.
void XScrollView::ResetContentPosition() const {
  if (!HasParts()) return;
  const Rect window = mask->GetRect();
  const Vector3 scale = content->GetTransform().GetLocalScale();
  const Vector2 size = Scale(content->GetRect().Size(), {scale.x, scale.y});
  const auto findPlace = [&](float Vector2::*axis) {
    const float room = window.Size().*axis, length = std::max(size.*axis, room);
    const float most = window.Min().*axis + content->GetPivot().*axis * length;
    return std::clamp(0.0f, most + (room - length), most);
  };
  content->GetTransform().SetLocalPosition({findPlace(&Vector2::x), findPlace(&Vector2::y), 0});
  scrollRect->velocity = {};
  UpdateArrow();
  UpdateBar();
}

void XScrollView::UpdateArrow() const {
  if (arrow && HasParts()) arrow->UpdateArrow(*mask, *content, scrollRect->vertical);
}

XScrollView::Extent XScrollView::Measure() const {
  const Vector2 window = mask->GetRect().Size(), length = content->GetRect().Size();
  const Vector3 way = content->GetTransform().GetLocalPosition() - mask->GetTransform().GetLocalPosition();
  return scrollRect->vertical ? Extent{window.y, length.y, way.y - window.y}
                              : Extent{window.x, length.x, -way.x};
}

void XScrollView::UpdateBar() const {
  if (!scrollbar) return;
  const auto [window, length, before] = Measure();
  const float part = length > window ? before / (length - window) : 0;
  scrollbar->SetValue(scrollRect->vertical ? 1 - part : part);
  if (scrollbar) scrollbar->GetOwner().SetActive(length >= window);
}

void XScrollView::UpdatePage() const {
  if (!curPage) return;
  const auto [window, length, before] = Measure();
  const int32_t total = CountPages(length, window);
  curPage->SetText(fmt::format("{}", std::min(total, CountPages(before + window, window))));
  allPage->SetText(fmt::format("/{}", total));
}

void XScrollView::UpdateContent() {
  if (!HasParts()) return;
  UpdateArrow();
  UpdateBar();
  UpdatePage();
}

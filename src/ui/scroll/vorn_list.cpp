#include "ui/scroll/vorn_list.h"

#include <algorithm>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "platform/controls/scroll_rect.h"
#include "platform/controls/toggle.h"
#include "platform/controls/toggle_group.h"
#include "platform/ui/layout/layout.h"
#include "platform/ui/layout/line_group.h"

using namespace platform;

void VornList::OnFirstFrame() {
  if (moveRoot) posBegin = moveRoot->GetAnchoredPosition();
  if (isMovePage) MakePages();
  if (TestLoadGridNum > 0) AddList(TestLoadGridNum);
  if (currentPage > 0) MovePage(currentPage);  // for which a screen has asked before
}

void VornList::MakePages() {
  dragHelper = GetOwner().GetOrAdd<VornDraggable>();
  dragHelper->dragRoot = moveRoot;
  dragHelper->isHorizon = isHorizon;
  dragHelper->OnDragDone = Action<Vector2>::Of<&VornList::TurnPage>(this);
  const Ref<ScrollRect> scroll = GetOwner().Get<ScrollRect>();
  if (scroll) scroll->horizontal = scroll->vertical = false;
}

void VornList::AddList(int32_t num, const ItemAction& onLoaded) {
  if (num <= 0) return onLoaded(nullptr, 0);
  if (!contentRoot || !gridTemplate)
    return LoggerHelper::Error(foundation::WithoutStack("{0} has no template, or no place for its items"),
                               Describe());
  if (isMovePage) pageCount = numPerPage > 0 ? (num - 1) / numPerPage + 1 : 1;
  for (const Ref<SceneObject>& item : std::exchange(items, {})) Destroy(item);
  const ui::ItemRun run = runs.Begin(*this);
  for (int32_t index = 0; index < num && run && gridTemplate && contentRoot; ++index)
    AddItem(index, onLoaded);
}

void VornList::AddItem(int32_t index, const ItemAction& onLoaded) {
  SceneObject& parent = contentRoot->GetOwner();
  const Ref<SceneObject> item = SceneObject::Copy(*gridTemplate, parent, Keep::Local);
  const Ref<Toggle> toggle = isToggleGroup ? item->Get<Toggle>() : nullptr;
  if (toggle) toggle->SetGroup(parent.Get<ToggleGroup>());
  items.push_back(item);
  onLoaded(item, index);
  if (item && isMovePage && !std::exchange(isGapMeasured, true)) MeasureGap(*item);
}

void VornList::MeasureGap(SceneObject& item) {
  const Ref<HorizontalGroup> row =
      moveRoot && !isGrid ? moveRoot->GetOwner().Get<HorizontalGroup>() : nullptr;
  const Ref<VerticalGroup> column = moveRoot ? moveRoot->GetOwner().Get<VerticalGroup>() : nullptr;
  const Vector2 size = Layout::GetPreferredSize(item);
  if (row) {
    gap = ToInt(row->GetSpacing() + size.x);
  } else if (column) {
    gap = ToInt(column->GetSpacing() + size.y);
  } else {
    LoggerHelper::Error(foundation::WithoutStack("f!"));
  }
}

// To the left or up is onward.
void VornList::TurnPage(Vector2 lastMovement) {
  const bool isOnward = isHorizon ? lastMovement.x < 0 : lastMovement.y > 0;
  const int32_t page = std::min(currentPage, pageCount);  // a screen may have gone beyond the last one
  MovePage(std::min(page + (isOnward ? 1 : -1), pageCount - 1));
}

void VornList::MovePage(int32_t page) {
  currentPage = std::max(page, 0);
  if (!dragHelper) return;
  const float way = static_cast<float>(std::max(numPerPage, 0)) * currentPage * gap;
  dragHelper->MoveTo(posBegin + (isHorizon ? Vector2{-way, 0} : Vector2{0, way}));
}

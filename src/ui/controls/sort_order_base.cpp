#include "ui/controls/sort_order_base.h"

#include <utility>

#include "ui/controls/sort_numbers.h"

void ui::SetSortingOrder(int32_t order, platform::Ref<platform::Canvas> canvas,
                         const std::vector<platform::Ref<platform::Renderer>>& renderers) {
  if (canvas) {
    canvas->sortingOrder = order;
    canvas->SetOverridesSorting(true);
    return;
  }
  for (const auto& renderer : renderers) {
    if (renderer) renderer->sortingOrder = order;
  }
}

void SortOrderBase::SetOrderInEditor() { ui::SetSortingOrder(appliedOrder, canvas, renderers); }

void SortOrderBase::OnCreated() {
  canvas = GetOwner().Get<platform::Canvas>();
  renderers = GetOwner().GetAllInChildren<platform::Renderer>();
}

void SortOrderBase::OnLateFrame() {
  if (std::exchange(appliedOrder, order) != order) SetOrderInEditor();
}

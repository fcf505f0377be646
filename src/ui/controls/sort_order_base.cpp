#include "ui/controls/sort_order_base.h"

#include <utility>

#include "platform/render/renderer.h"
#include "platform/ui/canvas.h"

void SortOrderBase::SetOrderInEditor() {
  if (canvas) {
    canvas->sortingOrder = appliedOrder;
    canvas->SetOverridesSorting(true);
    return;
  }
  for (const auto& renderer : renderers) {
    if (renderer) renderer->sortingOrder = appliedOrder;
  }
}

void SortOrderBase::OnCreated() {
  canvas = GetOwner().Get<platform::Canvas>();
  renderers = GetOwner().GetAllInChildren<platform::Renderer>();
}

void SortOrderBase::OnLateFrame() {
  if (std::exchange(appliedOrder, order) != order) SetOrderInEditor();
}

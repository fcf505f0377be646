#include "ui/controls/register_types.h"

#include "platform/script/binding.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/image_wrapper.h"
#include "ui/controls/sort_order.h"
#include "ui/controls/sort_ordered_render_agent.h"

namespace ui {
namespace {
void RegisterSortOrders(platform::TypeRegistry& types) {
  using Agent = SortOrderedRenderAgent;
  types.Add<SortOrderBase, platform::Component>("SortOrderBase").Saved("order", &SortOrderBase::order);
  types.Add<SortOrder, SortOrderBase>("SortOrder");
  types.Add<Agent, platform::Component>("SortOrderedRenderAgent")
      .Field("refreshByPanels", &Agent::Switches::refreshByPanels, Agent::Shared)
      .Method("ReorderAll", &Agent::ReorderAll)
      .Method("ForceReorderAll", &Agent::ForceReorderAll)
      .Field("order", &Agent::order);
}
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<ButtonWrapper, platform::Button>("ButtonWrapper");
  types.Add<ImageWrapper, platform::Image>("ImageWrapper");
  RegisterSortOrders(types);
}
}  // namespace ui

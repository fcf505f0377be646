#include "ui/controls/register_types.h"

#include "platform/script/binding.h"
#include "ui/controls/button_wrapper.h"
#include "ui/controls/image_wrapper.h"
#include "ui/controls/sort_order_base.h"

namespace ui {
void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<ButtonWrapper, platform::Button>("ButtonWrapper");
  types.Add<ImageWrapper, platform::Image>("ImageWrapper");
  types.Add<SortOrderBase, platform::Component>("SortOrderBase").Saved("order", &SortOrderBase::order);
}
}  // namespace ui

#include "ui/lists/x_list_item_base.h"

#include "platform/ui/pointers.h"

void XListItemBase::OnPressed(const platform::Pointer& /*pointer*/) {
  platform::Pointers::Instance().Select(GetOwner());
}

void XListItemBase::OnClicked(const platform::Pointer& pointer) {
  if (!pointer.isDragging) onClick.Raise(this, Index);
}

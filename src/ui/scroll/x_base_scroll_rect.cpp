#include "ui/scroll/x_base_scroll_rect.h"

using namespace platform;

void XBaseScrollRect::EndDrag(const Pointer& pointer) {
  const bool isEasyDrag = IsStuck();
  ScrollRect::EndDrag(pointer);
  if (!isEasyDrag || !content) return;
  MoveTo(FindPlace((pointer.position - pointer.pressPosition) * easyDragRate));
  FollowContent();
}

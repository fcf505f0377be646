#pragma once

#include "platform/controls/scroll_rect.h"

// The scroll rect of the widgets. Where a finger can't be followed in the plane of the view, the content
// makes up for it at the end of the drag: it jumps a part of the way that the finger went on the screen.
class XBaseScrollRect : public platform::ScrollRect {
 public:
  static constexpr float easyDragRate = 0.2f;  // units for a pixel

 protected:
  void EndDrag(const platform::Pointer& pointer) override;
};

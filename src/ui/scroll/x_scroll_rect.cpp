#include "ui/scroll/x_scroll_rect.h"

#include <utility>

using namespace platform;

void XScrollRect::OnLateFrame() {
  XBaseScrollRect::OnLateFrame();
  const bool rests = velocity.x == 0 && velocity.y == 0;
  if (!checkEnded || !checking || !rests) return;
  checking = false;
  onMoveEnd.Raise(this);
}

void XScrollRect::Drag(const Pointer& pointer) {
  if (!Draggable) return;
  XBaseScrollRect::Drag(pointer);
  constexpr float Slack = 1e-4f;  // content that can't leave the view comes to its end only about so near
  const float position = GetNormalizedPosition().y;
  reRequest = position >= 1 - Slack && pointer.movement.y < 0;
  requestNext = position <= Slack && pointer.movement.y > 0;
}

void XScrollRect::EndDrag(const Pointer& pointer) {
  checking = true;
  if (!Draggable) return;
  XBaseScrollRect::EndDrag(pointer);
  const bool wantsAgain = std::exchange(reRequest, false);
  if (std::exchange(requestNext, false)) {
    onRequestNext.Raise(this);
  } else if (wantsAgain) {
    onReRequest.Raise(this);
  }
}

void XScrollRect::OnClicked(const Pointer& pointer) {
  if (!pointer.isDragging) onClick.Raise(this);
}

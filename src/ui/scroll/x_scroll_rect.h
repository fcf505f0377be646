#pragma once

#include "ui/controls/pieces/x_component_event.h"
#include "ui/scroll/x_base_scroll_rect.h"

// The scroll rect of a scroll view. It tells when a player wants more than there is.
class XScrollRect final : public XBaseScrollRect, public platform::ClickHandler {
 public:
  using Event = XComponentEvent<platform::Ref<XScrollRect>>;

  Event onRequestNext;  // a drag has ended that pushed on at the lower end
  Event onReRequest;    // or that pulled at the upper end
  Event onMoveEnd;      // the content has come to rest after a drag
  Event onClick;        // also while it can't be dragged

  bool checkEnded = false;  // without this `onMoveEnd` waits
  // When it is off, a drag neither moves the content nor ends. Only a later one does, and till then the
  // content stays where it is.
  bool Draggable = true;

 protected:
  void OnLateFrame() override;
  void Drag(const platform::Pointer& pointer) override;
  void EndDrag(const platform::Pointer& pointer) override;
  void OnClicked(const platform::Pointer& pointer) override;

 private:
  // What the last step of the drag asks for.
  bool reRequest = false;
  bool requestNext = false;
  bool checking = false;  // a drag has ended, and `onMoveEnd` is due
};

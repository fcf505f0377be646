#pragma once

#include "platform/ui/ui_rect.h"

namespace ui {
// The base of those who spare the work for entries of a list that nobody sees. It tells when an entry comes
// into the window of the list and when it leaves, and lets it refresh only in view. At rest it costs next to
// nothing.
class ListAgent : public platform::Component {
 public:
  void SetBoundary(platform::UiRect& window) { boundary = window; }
  // Whether the entry was in view in the last frame. A new one counts as in view.
  bool IsVisible() const { return isInView; }

 protected:
  void OnLateFrame() override;

  // The entry has come into view, or left it.
  virtual void IncludeInRendering(bool visible) = 0;
  // In each frame in view. The entry refreshes if that is due.
  virtual void RefreshItem() = 0;

  // The entry counts as in view again until the next frame has looked.
  void LookAnew() { isInView = hasMoved = true; }

 private:
  void OnMoved() final { hasMoved = true; }  // also if the list or the window has
  void Look();

  platform::Ref<platform::UiRect> boundary;
  bool isInView = true;
  bool hasMoved = true;  // and maybe still does
  platform::Vector2 lastCorner;
};
}  // namespace ui

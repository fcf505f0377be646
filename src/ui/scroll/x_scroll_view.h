#pragma once

#include <cstdint>

#include "platform/controls/scrollbar.h"
#include "platform/text/label.h"
#include "ui/scroll/scroll_view_arrow.h"
#include "ui/scroll/x_scroll_rect.h"

// Shows a part of its content through a mask, and lets the player move that up and down. Arrows, a scrollbar
// and the numbers of the page and of all pages follow the content, if the layout has them. They count from
// its upper left corner, by which it must hang, and expect the lower left corner of the mask at 0, with the
// pivot.
//
// Without a mask or a content one line tells so, and the view does nothing.
class XScrollView final : public XContainer {
 public:
  // Always false. `IsRunning` tells whether it is on show.
  bool IsActive() const override { return false; }

  // Null if the mask or the content is missing.
  platform::Ref<XScrollRect> GetScrollRect() const { return scrollRect; }
  void SetScrollRectState(bool on) const;
  void ResetMaskSize(float x, float y) const;
  // Has the scroll rect move the view's own content, whatever it moves now.
  void RefreshContent() const;
  // Puts the content at 0, or as near to that as leaves nothing of the view empty.
  void ResetContentPosition() const;
  // For a content that has another size since the view was last shown.
  void UpdateArrow() const;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  // Along the way that the content moves.
  struct Extent {
    float window, length;
    float before;  // how much of the content lies above the mask, or to its left
  };

  void FindParts();
  bool HasParts() const { return scrollRect && content; }
  Extent Measure() const;
  void UpdateBar() const;
  void UpdatePage() const;
  void UpdateContent();
  void OnScrollRectValueChanged(platform::Vector2 /*position*/) { UpdateContent(); }

  platform::Ref<platform::UiRect> mask;
  platform::Ref<platform::UiRect> content;
  platform::Ref<XScrollRect> scrollRect;
  platform::Ref<ScrollViewArrow> arrow;
  platform::Ref<platform::Scrollbar> scrollbar;
  platform::Ref<platform::Label> curPage;
  platform::Ref<platform::Label> allPage;
};

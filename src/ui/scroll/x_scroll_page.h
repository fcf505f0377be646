#pragma once

#include <cstdint>
#include <optional>

#include "platform/ui/ui_rect.h"
#include "ui/container/x_container.h"
#include "ui/controls/pieces/x_component_event.h"
#include "ui/scroll/scroll_page_arrow.h"
#include "ui/scroll/scroll_page_display.h"

// Pages side by side, each as wide as the view, of which a drag turns one. Its object has the view and the
// content as children, and maybe two arrows and a row of dots. All move by frames, not by time.
class XScrollPage : public XContainer, public platform::DragHandler {
 public:
  int32_t GetTotalPage() const { return totalPage; }
  // If the present page is gone, it jumps to the last one.
  void SetTotalPage(int32_t value);
  // Counts from 0. To set it jumps there, or to the nearest page that there is, and raises no event.
  int32_t GetCurrentPage() const { return currentPage; }
  void SetCurrentPage(int32_t value);

  bool IsDragging() const { return finger.has_value(); }
  // It turns a page, or goes back to the present one.
  bool IsMoving() const { return isMoving; }

  // A drag has brought another page into view.
  XComponentEvent<platform::Ref<XScrollPage>, int32_t> onCurrentPageChanged;
  // The player has tried to turn over the first page, or the last one.
  XComponentEvent<platform::Ref<XScrollPage>> onRequestPrePage;
  XComponentEvent<platform::Ref<XScrollPage>> onRequestNextPage;

  bool isDraggable = true;
  bool isClamped = false;  // a finger can't pull the first and the last page away from their side
  float bounce = 0.5f;     // the part of its way that a page goes in each frame
  bool createsPagerByCoroutine = false;  // one dot in each frame

 protected:
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override;

  void OnDragBegan(const platform::Pointer& pointer) override;
  void OnDragged(const platform::Pointer& pointer) override;
  void OnDragEnded(const platform::Pointer& pointer) override;

 private:
  using Request = XComponentEvent<platform::Ref<XScrollPage>> XScrollPage::*;

  // There are pages, and a view with a width.
  bool CanMove() const;
  // Where the content lies while that page is in view.
  float GetPlace(int32_t page) const;
  void MoveTo(float x) const;
  void Land();
  // The content may be a paged list, which turns its page, too, and so may call scripts.
  void ShowPage(int32_t page);

  platform::Ref<platform::UiRect> view;
  platform::Ref<platform::UiRect> content;
  platform::Ref<ScrollPageArrow> arrows;
  platform::Ref<ScrollPageDisplay> dots;
  int32_t totalPage = 1;
  int32_t currentPage = 0;

  std::optional<int32_t> finger;  // that drags the content, the first of several
  float contentStart = 0;         // of the drag
  float way = 0;                  // of the finger, since it was pressed

  bool isMoving = false;
  int32_t nextPage = 0;       // to which it moves
  Request request = nullptr;  // raised once it is there
};

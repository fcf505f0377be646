#pragma once

#include <cstdint>

#include "platform/ui/ui_rect.h"
#include "ui/lists/x_list.h"

// The row of dots of an `XScrollPage`, one for each page. Its object has an `XList`, whose template is a dot.
// The row and the view hang on the same side, and have their pivots at the left.
class ScrollPageDisplay final : public platform::Component {
 public:
  // Makes all dots anew, at once or one in each frame, and centres the row on the view.
  void SetTotalPage(int32_t total, const platform::UiRect& view, bool isSpread);
  // A dot that is still to come is selected as soon as it is there.
  void SetCurrentPage(int32_t page);

 protected:
  void OnLateFrame() override;

 private:
  platform::Ref<XList> dots;
  int32_t currentPage = 0;
};

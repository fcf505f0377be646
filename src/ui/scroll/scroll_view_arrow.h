#pragma once

#include "platform/ui/ui_rect.h"
#include "ui/scroll/arrow_pair.h"

// Shows an arrow where more of the content lies beyond the mask.
class ScrollViewArrow final : public ui::ArrowPair {
 public:
  // The content hangs in the mask by its upper left corner, and the mask by its lower left one.
  void UpdateArrow(const platform::UiRect& mask, const platform::UiRect& content, bool vertical) const;

  float HideRate = 0.5f;  // units; as little as this doesn't count
};

#pragma once

#include <cstdint>

#include "ui/scroll/arrow_pair.h"

// The arrows of an `XScrollPage`.
class ScrollPageArrow final : public ui::ArrowPair {
 public:
  void UpdateArrow(int32_t page, int32_t total) const { Show(page > 0, page < total - 1); }
};

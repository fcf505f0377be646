#pragma once

#include <cstdint>

#include "platform/math/vector.h"

namespace platform {
enum class LayoutAxis { Horizontal, Vertical };

constexpr float Vector2::*PartOf(LayoutAxis axis) {
  return axis == LayoutAxis::Horizontal ? &Vector2::x : &Vector2::y;
}

// A width, or a height. A part below 0 is no say.
struct LayoutSize {
  float minimum = -1;
  float preferred = -1;
  float flexible = -1;  // the share of what is left once all have their preferred size
};

// A component that has a say about the size of its object in a layout, while it runs.
struct LayoutSource {
  virtual ~LayoutSource() = default;
  // Heights are asked for once the widths are set. It may change nothing that others see.
  virtual LayoutSize MeasureLayout(LayoutAxis axis) = 0;
  // Of several on an object those with the highest priority count, for each part by itself, and of these the
  // largest value.
  virtual int32_t GetLayoutPriority() const { return 0; }
};
}  // namespace platform

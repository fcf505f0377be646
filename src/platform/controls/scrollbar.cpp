/*
 * Snaps a scrollbar's value to evenly spaced steps: with 5, 0.3 becomes 0.25.
 */
#include "platform/controls/scrollbar.h"

namespace platform {
float Scrollbar::Limit(float input) const {
  const float inside = Clamp01(input);
  if (steps < 2) return inside;
  const auto last = static_cast<float>(steps - 1);
  return RoundEven(inside * last) / last;
}
}  // namespace platform

#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/color.h"
#include "platform/math/matrix.h"

// Shows how far a skill reaches: a circle on the ground that fades away.
struct PreviewAttackRange {
  // The first of `sizes` is the radius, in centimetres; without it there is no circle. `GroundMark::PlaceOf`
  // tells of `originAdjust`. The circle goes after `duration`, and fades through the last `dynamicTime` of
  // that, both in seconds. The alpha of `color` counts on top of the template's own.
  static void DrawEarlyWarningByRangeType(const platform::Matrix& source, const std::vector<int32_t>& sizes,
                                          const std::vector<int32_t>& originAdjust, float duration,
                                          platform::Color color, float dynamicTime);
};

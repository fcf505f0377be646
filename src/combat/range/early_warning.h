#pragma once

#include <cstdint>
#include <vector>

#include "combat/range/entity_filter.h"

class EntityCreature;

// Marks on the ground where a blow will fall: an outline, and inside it a fill that grows until the blow
// comes.
struct EarlyWarning {
  // A sector, a sphere or a rectangle, placed as `EntityFilter` places it. For all other shapes, and without
  // all its sizes, there is no mark. `duration` is in seconds. Where the server judges, the marks go with
  // their owner's death, too. Where the client does, the blow still falls.
  static void DrawEarlyWarningByRangeType(EntityCreature& owner, const platform::Matrix& source,
                                          TargetRangeType shape, const std::vector<int32_t>& sizes,
                                          const std::vector<int32_t>& originAdjust, float duration);
};

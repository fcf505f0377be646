#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/matrix.h"

enum class TargetRangeType : int32_t { SectorRange = 1, SphereRange, ForwardRectangleRange, CylinderRange };
enum class EntityFilterType : int32_t { SKILL_SUBJECT_FILTER = 1, SKILL_ACTION_FILTER };  // who asks

// Finds the creatures that touch a shape, by their hit volumes. It doesn't ask whose side they are on.
struct EntityFilter {
  using Ids = std::vector<uint32_t>;
  using Numbers = std::vector<int32_t>;

  // The shape as the tables tell it. Not built yet.
  static void GetEntitiesByRangeType(Ids& found, const platform::Matrix& source, TargetRangeType shape,
                                     const Numbers& sizes, const Numbers& originAdjust,
                                     EntityFilterType caller);
  // Upright, on the origin of `source`. In metres. `found` is replaced, in the order of the world.
  static void GetEntitiesInCylinderRange(std::vector<uint32_t>& found, const platform::Matrix& source,
                                         float radius, float height);
};

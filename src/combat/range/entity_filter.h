#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/matrix.h"

// A shape, with the sizes that it needs, in centimetres and degrees.
enum class TargetRangeType : int32_t {
  SectorRange = 1,        // radius, whole angle, height
  SphereRange,            // radius
  ForwardRectangleRange,  // length, width, height
  CylinderRange,          // radius, height
};
enum class EntityFilterType : int32_t { SKILL_SUBJECT_FILTER = 1, SKILL_ACTION_FILTER };  // who asks

// Finds the creatures that touch a shape, by their hit volumes. It doesn't ask whose side they are on.
// `found` is replaced, in the order of the world.
struct EntityFilter {
  using Ids = std::vector<uint32_t>;
  using Numbers = std::vector<int32_t>;

  // The shape as the tables tell it. An `OriginAdjust` of `originAdjust` moves and turns it. A shape without
  // all its sizes touches nobody.
  static void GetEntitiesByRangeType(Ids& found, const platform::Matrix& source, TargetRangeType shape,
                                     const Numbers& sizes, const Numbers& originAdjust,
                                     EntityFilterType caller);
  // An upright cylinder on the origin of `source`. In metres.
  static void GetEntitiesInCylinderRange(Ids& found, const platform::Matrix& source, float radius,
                                         float height,
                                         EntityFilterType caller = EntityFilterType::SKILL_SUBJECT_FILTER);
};

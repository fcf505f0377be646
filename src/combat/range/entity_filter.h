#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/matrix.h"

enum class TargetRangeType : int32_t { SectorRange = 1, SphereRange, ForwardRectangleRange, CylinderRange };
enum class EntityFilterType : int32_t { SKILL_SUBJECT_FILTER = 1, SKILL_ACTION_FILTER };  // who asks

// Finds the creatures that touch a shape, by their hit volumes. It doesn't ask whose side they are on.
// `found` is replaced, in the order of the world.
struct EntityFilter {
  using Ids = std::vector<uint32_t>;
  using Numbers = std::vector<int32_t>;

  // As the tables tell it, in centimetres and degrees.
  //
  // | Shape       | `sizes`                           | It reaches                               |
  // | ----------- | --------------------------------- | ---------------------------------------- |
  // | a sector    | radius, whole angle, height       | forward from `source`                    |
  // | a sphere    | radius                            | around it                                |
  // | a rectangle | length, width, height             | forward from it                          |
  // | a cylinder  | radius, height                    | around it and up                         |
  //
  // `originAdjust` moves it forward, to the right and up as seen from `source`, and turns it to the right.
  // What is missing there is 0. A shape without its sizes touches nobody.
  static void GetEntitiesByRangeType(Ids& found, const platform::Matrix& source, TargetRangeType shape,
                                     const Numbers& sizes, const Numbers& originAdjust,
                                     EntityFilterType caller);
  // Upright, on the origin of `source`. In metres.
  static void GetEntitiesInCylinderRange(Ids& found, const platform::Matrix& source, float radius,
                                         float height);
};

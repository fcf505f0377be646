#pragma once

#include <cstdint>
#include <vector>

#include "combat/range/entity_filter.h"
#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"

namespace combat {
// A sector, a sphere or a rectangle as one sees it on the ground: an outline, and inside it a fill that grows
// from nothing until it covers the whole. Both are objects that come a few frames later, each for itself.
struct GroundMark {
  using Vector3 = platform::Vector3;
  // Gives a mark its colours when it has come.
  using Paint = platform::Action<platform::SceneObject&, bool /*isFill*/>;

  // The origin of `source`, moved forward and to the right by an `OriginAdjust`, and up by `height` metres.
  static Vector3 PlaceOf(const platform::Matrix& source, const std::vector<int32_t>& originAdjust,
                         float height);

  // Lays the mark. Other shapes have none.
  void Lay(const Paint& paint) const;

  TargetRangeType shape;
  Vector3 position;
  Vector3 direction = Vector3::Forward;
  float length = 0;  // of what is round, its radius
  float width = 0;   // of a rectangle
  float angle = 0;   // of a sector, from side to side

  float growth = 0;    // seconds of game time until the fill covers the whole
  uint32_t ms = 0;     // of real time, from when an object comes until it goes
  uint32_t owner = 0;  // the creature with whose death both go at once; 0 is nobody
};
}  // namespace combat

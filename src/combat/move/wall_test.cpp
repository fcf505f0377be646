#include "combat/move/wall_test.h"

#include <algorithm>

#include "act/actor/act_actor.h"

using namespace platform;

WallTest::Result WallTest::Run(const ACTActor& actor, Vector3 target) const {
  const Vector3 source = actor.GetPosition(), way = target - source;
  const float length = Length(way), radius = actor.actorController->GetRadius();
  Result result{.target = target, .middle = {source, Unit(way)}};
  result.wall = middleRadius > 0 ? Physics::CastSphere(result.middle, middleRadius, length, layers)
                                 : Physics::CastRay(result.middle, length, layers);
  float free = result.wall ? Length(result.wall->point - source) : length + slack;
  const Vector3 side = actor.GetTransform().GetRight() * (radius * 0.9f);
  for (const Vector3 origin : {source + side, source - side}) {
    const std::optional<Hit> wall = Physics::CastRay({origin, result.middle.direction}, sideReach, layers);
    if (wall) free = std::min(free, wall->distance);
  }
  free -= slack;
  result.isShortened = free < length;
  if (result.isShortened)
    result.target = source + result.middle.direction * std::max(0.0f, free - 2 * radius);
  return result;
}

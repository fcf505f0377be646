#include "combat/move/wall_check.h"

#include <algorithm>
#include <limits>

#include "act/actor/act_actor.h"

using namespace platform;

namespace {
constexpr float AlmostAll = 0.9f;  // of the radius, so that who grazes a wall goes on
}  // namespace

WallCheck::Result WallCheck::Run(const ACTActor& actor, Vector3 target) const {
  const Vector3 source = actor.GetPosition(), way = target - source, direction = Unit(way);
  const float length = Length(way), radius = actor.actorController->GetRadius();
  Result result{.target = target, .middle = {source, direction}};
  result.wall = Physics::CastSphere(result.middle, middleRadius, length + slack, layers);
  float free = std::numeric_limits<float>::infinity();
  if (result.wall) free = Length(result.wall->point - source);

  const Vector3 side = actor.GetTransform().GetRight() * (radius * AlmostAll);
  for (const Vector3 origin : {source + side, source - side}) {
    const std::optional<Hit> wall = Physics::CastRay({origin, direction}, length + slack, layers);
    if (wall) free = std::min(free, wall->distance);
  }
  free -= slack;
  result.isShortened = free < length;
  if (result.isShortened) result.target = source + direction * std::max(0.0f, free - 2 * radius);
  return result;
}

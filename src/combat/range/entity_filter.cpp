#include "combat/range/entity_filter.h"

#include <cmath>

#include "combat/range/draw_range_tools.h"
#include "combat/range/matrix_tools.h"
#include "config/lookups/units.h"
#include "engine/core/world/vorn_world.h"
#include "platform/core/not_built.h"
#include "platform/math/level.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
using Ids = EntityFilter::Ids;
using Numbers = EntityFilter::Numbers;

template <class Touches> void FindCreatures(Ids& found, const Touches& touches) {
  if (DrawRangeTools::Instance().ShowDebugRange) NotBuilt::Log("DrawRangeTools");
  found.clear();
  for (const uint32_t id : VornWorld::EntityIDs().items) {
    const auto* const creature = dynamic_cast<EntityCreature*>(VornWorld::GetEntity(id));
    if (creature && touches(*creature)) found.push_back(id);
  }
}

// By where their models stand: those run after the places that the servers tell.
template <class Touches> void FindModels(Ids& found, const Touches& touches) {
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Transform* const model = creature.GetTransform();
    return model && touches(creature, model->GetPosition());
  });
}

// Its feet are not above that layer, nor its head below.
bool IsLevelWith(const EntityCreature& creature, Vector3 foot, float bottom, float top) {
  return foot.y <= top && foot.y + creature.hitHeight >= bottom;
}

void GetEntitiesInSphereRange(Ids& found, const Matrix& place, float radius) {
  const Vector3 center = MatrixTools::position(place);
  FindModels(found, [&](const EntityCreature& creature, Vector3 foot) {
    return IsLevelWith(creature, foot, center.y - radius, center.y + radius) &&
           Distance(foot, center) <= radius + creature.hitRadius;
  });
}

// Whoever stands beside it may reach into it, but whoever stands beyond its arc may not.
void GetEntitiesInSectorRange(Ids& found, const Matrix& place, float radius, float angle, float height) {
  const Vector3 origin = MatrixTools::position(place), forward = MatrixTools::forward(place);
  FindModels(found, [&](const EntityCreature& creature, Vector3 foot) {
    const Vector3 way = foot - origin;
    const float hitRadius = creature.hitRadius;
    const bool isNear = Length(Level(way)) <= radius && way.y >= -hitRadius && way.y <= height + hitRadius;
    if (!isNear) return false;
    const float distance = Length(way);
    if (distance == 0 || distance < hitRadius) return true;  // it stands on the origin
    const float halfWidth = ToDegrees(std::asin(hitRadius / distance));
    return Angle(way, forward) - halfWidth <= angle / 2;
  });
}

void GetEntitiesInRectangleRange(Ids& found, const Matrix& place, float length, float width, float height) {
  const Vector3 forward = Unit(MatrixTools::forward(place)), right = Unit(MatrixTools::right(place)),
                up = Unit(MatrixTools::upwards(place));
  Vector3 corner = MatrixTools::position(place) + right * (width / 2);
  corner.y = MatrixTools::position(place).y;
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Vector3 way = creature.position - corner;
    const auto isWithin = [&](Vector3 axis, float size) {
      const float share = Dot(way, axis);
      return share >= -creature.hitRadius && share <= size + creature.hitRadius;
    };
    return isWithin(forward, length) && isWithin(-right, width) && isWithin(up, height);
  });
}

Matrix PlaceFor(const Matrix& source, const Numbers& originAdjust) {
  const auto get = [&](size_t i) {
    return i < originAdjust.size() ? static_cast<float>(originAdjust[i]) : 0.0f;
  };
  const Vector3 offset = Vector3{get(1), get(2), get(0)} / config::CmPerMetre;
  return source * Matrix::Compose(offset, Quaternion::AngleAxis(get(3), Vector3::Up), Vector3::One);
}
}  // namespace

void EntityFilter::GetEntitiesByRangeType(Ids& found, const Matrix& source, TargetRangeType shape,
                                          const Numbers& sizes, const Numbers& originAdjust,
                                          EntityFilterType /*caller*/) {
  using enum TargetRangeType;
  const Matrix place = PlaceFor(source, originAdjust);
  const auto is = [&](TargetRangeType type, size_t sizeCount) {
    return shape == type && sizes.size() >= sizeCount;
  };
  const auto degrees = [&](size_t i) { return static_cast<float>(sizes[i]); };
  const auto metres = [&](size_t i) { return degrees(i) / config::CmPerMetre; };
  if (is(SectorRange, 3)) return GetEntitiesInSectorRange(found, place, metres(0), degrees(1), metres(2));
  if (is(SphereRange, 1)) return GetEntitiesInSphereRange(found, place, metres(0));
  if (is(ForwardRectangleRange, 3))
    return GetEntitiesInRectangleRange(found, place, metres(0), metres(1), metres(2));
  if (is(CylinderRange, 2)) return GetEntitiesInCylinderRange(found, place, metres(0), metres(1));
  found.clear();
}

void EntityFilter::GetEntitiesInCylinderRange(Ids& found, const Matrix& source, float radius, float height) {
  const Vector3 origin = MatrixTools::position(source);
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Vector3 foot = creature.position;
    return IsLevelWith(creature, foot, origin.y, origin.y + height) &&
           Length(Level(foot - origin)) <= radius + creature.hitRadius;
  });
}

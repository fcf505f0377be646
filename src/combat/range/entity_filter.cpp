#include "combat/range/entity_filter.h"

#include <cmath>

#include "combat/range/draw_range_tools.h"
#include "combat/range/matrix_tools.h"
#include "combat/range/origin_adjust.h"
#include "config/lookups/units.h"
#include "engine/core/world/vorn_world.h"
#include "platform/math/level.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
using Ids = EntityFilter::Ids;
using Numbers = EntityFilter::Numbers;
using Caller = EntityFilterType;

template <class Touches> void FindEntities(Ids& found, const Touches& touches) {
  found.clear();
  for (const uint32_t id : VornWorld::EntityIDs().items) {
    const Entity* const entity = VornWorld::GetEntity(id);
    if (entity && touches(*entity)) found.push_back(id);
  }
}

// Null if the entity is no creature. Nearly all creatures are of the plain class, which a look at the type
// tells much cheaper than a cast.
const EntityCreature* ToCreature(const Entity& entity) {
  return typeid(entity) == typeid(EntityCreature) ? static_cast<const EntityCreature*>(&entity)
                                                  : dynamic_cast<const EntityCreature*>(&entity);
}

template <class Touches> void FindCreatures(Ids& found, const Touches& touches) {
  FindEntities(found, [&](const Entity& entity) {
    const EntityCreature* const creature = ToCreature(entity);
    return creature && touches(*creature);
  });
}

// ---- The shapes ----

// Spheres and sectors go by where the models stand, rectangles and cylinders by the creatures' own places.

// Whether the creature's feet are not above that layer, nor its head below.
bool IsLevelWith(const EntityCreature& creature, Vector3 foot, float bottom, float top) {
  return foot.y <= top && foot.y + creature.hitHeight >= bottom;
}

void GetEntitiesInSphereRange(Ids& found, const Matrix& place, float radius, Caller caller) {
  const Vector3 center = MatrixTools::position(place);
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Transform* const model = creature.GetTransform();
    if (!model) return false;
    const Vector3 foot = model->GetPosition();
    return IsLevelWith(creature, foot, center.y - radius, center.y + radius) &&
           Distance(foot, center) <= radius + creature.hitRadius;
  });
  DrawRangeTools::Draw<SphereRange>(caller, center, radius);
}

// Whether one sees at least an edge of somebody who is so wide to each side.
bool IsSeenWithin(float angle, Vector3 forward, Vector3 way, float hitRadius) {
  const float distance = Length(way);
  if (distance == 0 || distance < hitRadius) return true;  // he covers the eye
  const float halfWidth = ToDegrees(std::asin(hitRadius / distance));
  return Angle(way, forward) - halfWidth <= angle / 2;
}

// Whoever stands beyond the arc doesn't reach into the sector, however stout he is. Most stand there, so that
// is asked first.
void GetEntitiesInSectorRange(Ids& found, const Matrix& place, float radius, float angle, float height,
                              Caller caller) {
  const Vector3 origin = MatrixTools::position(place), forward = MatrixTools::forward(place);
  FindEntities(found, [&](const Entity& entity) {
    const Transform* const model = entity.GetTransform();
    if (!model) return false;
    const Vector3 way = model->GetPosition() - origin;
    if (!(Length(Level(way)) <= radius)) return false;
    const EntityCreature* const creature = ToCreature(entity);
    return creature && way.y >= -creature->hitRadius && way.y <= height + creature->hitRadius &&
           IsSeenWithin(angle, forward, way, creature->hitRadius);
  });
  DrawRangeTools::Draw<SectorRange>(caller, origin, forward, radius, angle, height);
}

void GetEntitiesInRectangleRange(Ids& found, const Matrix& place, float length, float width, float height,
                                 Caller caller) {
  const Vector3 forward = Unit(MatrixTools::forward(place)), right = Unit(MatrixTools::right(place)),
                up = Unit(MatrixTools::upwards(place));
  Vector3 corner = MatrixTools::position(place) + right * (width / 2);
  corner.y = MatrixTools::position(place).y;  // also where `right` leads up or down
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Vector3 way = creature.position - corner;
    const auto isWithin = [&](Vector3 axis, float size) {
      const float share = Dot(way, axis);
      return share >= -creature.hitRadius && share <= size + creature.hitRadius;
    };
    return isWithin(forward, length) && isWithin(-right, width) && isWithin(up, height);
  });
  DrawRangeTools::Draw<RectangleRange>(caller, MatrixTools::position(place), forward, length, width, height);
}

// ---- Where they stand ----

Matrix PlaceFor(const Matrix& source, const Numbers& originAdjust) {
  const OriginAdjust adjust(originAdjust);
  return source * Matrix::Compose(adjust.offset, adjust.turn, Vector3::One);
}
}  // namespace

void EntityFilter::GetEntitiesByRangeType(Ids& found, const Matrix& source, TargetRangeType shape,
                                          const Numbers& sizes, const Numbers& originAdjust,
                                          EntityFilterType caller) {
  using enum TargetRangeType;
  const Matrix place = PlaceFor(source, originAdjust);
  const auto is = [&](TargetRangeType type, size_t sizeCount) {
    return shape == type && sizes.size() >= sizeCount;
  };
  const auto degrees = [&](size_t i) { return static_cast<float>(sizes[i]); };
  const auto metres = [&](size_t i) { return degrees(i) / config::CmPerMetre; };
  if (is(SectorRange, 3))
    return GetEntitiesInSectorRange(found, place, metres(0), degrees(1), metres(2), caller);
  if (is(SphereRange, 1)) return GetEntitiesInSphereRange(found, place, metres(0), caller);
  if (is(ForwardRectangleRange, 3))
    return GetEntitiesInRectangleRange(found, place, metres(0), metres(1), metres(2), caller);
  if (is(CylinderRange, 2)) return GetEntitiesInCylinderRange(found, place, metres(0), metres(1), caller);
  found.clear();
}

void EntityFilter::GetEntitiesInCylinderRange(Ids& found, const Matrix& source, float radius, float height,
                                              EntityFilterType caller) {
  const Vector3 origin = MatrixTools::position(source);
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Vector3 foot = creature.position;
    return IsLevelWith(creature, foot, origin.y, origin.y + height) &&
           Length(Level(foot - origin)) <= radius + creature.hitRadius;
  });
  DrawRangeTools::Draw<CylinderRange>(caller, origin, radius, height);
}

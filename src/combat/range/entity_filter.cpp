#include "combat/range/entity_filter.h"

#include <cmath>

#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_creature.h"

using namespace platform;

void EntityFilter::GetEntitiesInCylinderRange(std::vector<uint32_t>& found, const Matrix& source,
                                              float radius, float height) {
  found.clear();
  const Vector3 origin = source.TransformPoint({});
  for (const Ref<Entity>& entity : VornWorld::Entities().GetAll()) {
    const Ref<EntityCreature> creature = entity.As<EntityCreature>();
    if (!creature) continue;
    const Vector3 way = creature->position - origin;
    const bool isAtHeight = way.y <= height && way.y + creature->hitHeight >= 0;
    if (isAtHeight && std::hypot(way.x, way.z) <= creature->hitRadius + radius) found.push_back(creature->id);
  }
}

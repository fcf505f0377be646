#include "combat/range/entity_filter.h"

#include "engine/core/world/vorn_world.h"
#include "platform/core/not_built.h"
#include "platform/math/level.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
template <class Touches> void FindCreatures(std::vector<uint32_t>& found, const Touches& touches) {
  found.clear();
  for (const uint32_t id : VornWorld::EntityIDs().items) {
    const auto* const creature = dynamic_cast<EntityCreature*>(VornWorld::GetEntity(id));
    if (creature && touches(*creature)) found.push_back(id);
  }
}
}  // namespace

void EntityFilter::GetEntitiesByRangeType(Ids& /*found*/, const Matrix& /*source*/, TargetRangeType /*shape*/,
                                          const Numbers& /*sizes*/, const Numbers& /*originAdjust*/,
                                          EntityFilterType /*caller*/) {
  throw NotBuilt("EntityFilter.GetEntitiesByRangeType");
}

void EntityFilter::GetEntitiesInCylinderRange(std::vector<uint32_t>& found, const Matrix& source,
                                              float radius, float height) {
  const Vector3 origin = source.TransformPoint({});
  FindCreatures(found, [&](const EntityCreature& creature) {
    const Vector3 foot = creature.position;
    return foot.y <= origin.y + height && foot.y + creature.hitHeight >= origin.y &&
           Length(Level(foot - origin)) <= creature.hitRadius + radius;
  });
}

/*
 * Measures the search that a skill makes for its target, in three stages that hand lists of ids on
 * to each other. EntityFilter collects who is in the sector, TargetFilter keeps those who may be
 * targets, and FilterTarget orders these by rules and keeps one. The yardstick looks up every
 * entity and measures the distance to its model.
 */
#include <algorithm>
#include <limits>

#include "combat/range/entity_filter.h"
#include "combat/road.h"
#include "combat/target/target_filter.h"
#include "engine/core/world/vorn_world.h"
#include "platform/scene/transform.h"
#include "support/comparison.h"

namespace {
using namespace platform;

// A cast looks for the nearest of the fifty enemies before the player, and among several for the one for whom
// he turns least.
void SearchTarget(benchmark::State& state) {
  const bench::Road road;
  const std::vector<int32_t> sector = {1200, 90, 300}, enemies = {1}, rules = {0, 1};
  const TargetFilter::Arguments arguments;
  // Declared outside the loop, so the same three vectors serve every pass.
  std::vector<uint32_t> reached, targets, first;
  for (auto _ : state) {
    EntityFilter::GetEntitiesByRangeType(reached, road.player.GetTransform()->GetLocalToWorld(),
                                         TargetRangeType::SectorRange, sector, {},
                                         EntityFilterType::SKILL_SUBJECT_FILTER);
    TargetFilter::GetCanSearchCreaturesByTargetType(targets, road.player, reached, enemies, 0);
    TargetFilter::FilterTarget(first, road.player, targets, rules, arguments, 1);
  }
  // Fifty is the number of near monsters in Road, and one is the count asked of FilterTarget. The
  // sizes are right after many passes only if each call replaces the contents of its list and does
  // not append to it.
  if (targets.size() != 50 || first.size() != 1) state.SkipWithError("not everybody is found");
}

void MeasureModels(benchmark::State& state) {
  const bench::Road road;
  for (auto _ : state) {
    float nearest = std::numeric_limits<float>::max();
    for (const uint32_t id : VornWorld::EntityIDs().items) {
      // Reads the position from the transform and not from the entity, so each step of this walk
      // also goes through the model.
      const Transform* const model = VornWorld::GetEntity(id)->GetTransform();
      nearest = std::min(nearest, Distance(model->GetPosition(), road.player.position));
    }
    benchmark::DoNotOptimize(nearest);
  }
}

const bench::Row TargetSearch({.name = "target_search",
                               .measured = SearchTarget,
                               .atMost = 2,
                               .baseline = MeasureModels,
                               .baselineText = "a loop that looks up the same creatures and measures the "
                                               "distance to each model"});
}  // namespace

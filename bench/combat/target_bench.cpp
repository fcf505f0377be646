/*
 * Measures how long the player's lock-target manager takes to pick a target among the monsters of
 * Road. The yardstick walks over the entity ids, looks up each entity and keeps the smallest
 * distance, without any choice by rules.
 */
#include <algorithm>
#include <limits>

#include "combat/road.h"
#include "combat/target/player_lock_target_manager.h"
#include "engine/core/world/vorn_world.h"
#include "support/comparison.h"

namespace {
using namespace platform;

void PickTarget(benchmark::State& state) {
  bench::Road road;
  for (auto _ : state) road.player.lockTargetManager->FindNewTarget();
  // An id of 0 means that no target was set, and then the loop has timed a search that found
  // nothing.
  if (road.player.target_id() == 0) state.SkipWithError("nobody is a target");
}

void MeasureDistances(benchmark::State& state) {
  const bench::Road road;
  for (auto _ : state) {
    float nearest = std::numeric_limits<float>::max();
    for (const uint32_t id : VornWorld::EntityIDs().items)
      nearest = std::min(nearest, Distance(VornWorld::GetEntity(id)->position, road.player.position));
    benchmark::DoNotOptimize(nearest);
  }
}

const bench::Row TargetPick({.name = "target_pick",
                             .measured = PickTarget,
                             .atMost = 2,
                             .baseline = MeasureDistances,
                             .baselineText = "a walk over the same entities that only measures distances"});
}  // namespace

#include "combat/spawn/spawn_manager.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "config/lookups/units.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_creature.h"

using namespace platform;

void SpawnManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  startTime = EnginePropUtils::Now();
}

void SpawnManager::Release() {
  PooledManager::Release();
  castTimes.clear();
}

bool SpawnManager::Cast(int32_t skill, uint32_t targetId) {
  if (skill == 0) return true;
  const Stay stay(*this);
  const EntityCreature& caster = *owner;
  RunLogged([&] { return fmt::format("skill {} of {} {}", skill, caster.entityType, caster.spawnObjectId); },
            [&] { PlaySkill(skill, targetId); });
  return bool(stay);
}

bool SpawnManager::CastDue(const SkillsByTime& skills) {
  const double now = EnginePropUtils::Now();
  for (const auto& [time, skill] : skills) {
    if (now <= startTime + static_cast<float>(time) / config::MsPerSecond) continue;
    if (castTimes.insert(time).second && !Cast(skill)) return false;
  }
  return true;
}

void SpawnManager::Vanish(int32_t delay) {
  if (owner->actor) {
    const std::vector<Ref<SceneObject>> parts = owner->actor->GetOwner().GetChildren();
    if (!parts.empty()) parts.front()->SetActive(false);
  }
  CombatSystemTools::DestroyLater(*owner, static_cast<uint32_t>(std::max(0, delay)));
}

#include "combat/target/enemy_avatars.h"

#include <algorithm>
#include <vector>

#include "combat/data/combat_system_tools.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/map_lookups.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "world/entity/entity_player.h"

using platform::Ref;

namespace {
struct ScriptNames : foundation::Names<ScriptNames> {
  const std::string CSCALL_ON_ENEMY_AVATAR_ID_CHANGE = Text(144);
  const std::string CSCALL_ON_ENEMY_AVATAR_STATE_CHANGE = Text(145);
};
}  // namespace

void EnemyAvatars::CheckEnemyAvatar() {
  const int32_t map = lock.GetPlayer().map_id();
  if (map == 0 || !map_helper::GetPvpShow(map)) return;
  if (LetGo()) SortEnemyAvatar();
  FindNew();
}

bool EnemyAvatars::LetGo() {
  bool hasGone = false;
  for (EnemyAvatar& enemy : found) {
    if (enemy.eid == 0 || IsEnemyAvatarTarget(enemy.eid)) continue;
    enemy = {};
    hasGone = true;
  }
  return hasGone;
}

bool EnemyAvatars::IsEnemyAvatarTarget(uint32_t eid) const {
  const Ref<EntityCreature> enemy = CombatSystemTools::GetCreatureByID(eid);
  return enemy && lock.IsNear(*enemy) && lock.CanBeTarget(*enemy, false);
}

// Not the player's target: the scripts show him anyway.
void EnemyAvatars::FindNew() {
  auto free = std::ranges::find(found, 0u, &EnemyAvatar::eid);
  if (free == found.end()) return;
  std::vector<uint32_t> enemies;
  lock.ForTargets([&](const EntityCreature& creature, float) {
    if (PlayerLockTargetManager::IsPlayerKind(creature) && !Contains(creature.id))
      enemies.push_back(creature.id);
  });
  for (const uint32_t eid : enemies) {
    free = std::ranges::find(found, 0u, &EnemyAvatar::eid);
    if (free == found.end()) return;
    *free = {eid};
    SortEnemyAvatar();
  }
}

bool EnemyAvatars::Contains(uint32_t eid) const {
  return std::ranges::find(found, eid, &EnemyAvatar::eid) != found.end();
}

void EnemyAvatars::RefreshEnemyAvatarAttackState(uint32_t eid) {
  if (eid == 0) return;
  for (EnemyAvatar& enemy : found) {
    if (enemy.eid == eid) enemy.attackState = true;
  }
  SortEnemyAvatar();
}

void EnemyAvatars::ResetEnemyAvatarList() {
  found = {};
  SortEnemyAvatar();
}

// The scripts hear of each slot anew.
void EnemyAvatars::SortEnemyAvatar() {
  for (size_t slot = 0; slot < SlotCount; ++slot) Show(slot, {});
  size_t slot = 0;
  for (const bool attacks : {true, false}) {
    for (const EnemyAvatar& enemy : found) {
      if (enemy.eid != 0 && enemy.attackState == attacks) Show(slot++, enemy);
    }
  }
}

void EnemyAvatars::Show(size_t slot, const EnemyAvatar& enemy) {
  const ScriptNames& names = ScriptNames::Instance();
  const auto number = static_cast<int32_t>(slot) + 1;
  const EnemyAvatar before = std::exchange(shown[slot], enemy);
  if (before.eid != enemy.eid) TellScripts(names.CSCALL_ON_ENEMY_AVATAR_ID_CHANGE, number, enemy.eid);
  if (before.attackState != enemy.attackState)
    TellScripts(names.CSCALL_ON_ENEMY_AVATAR_STATE_CHANGE, number, enemy.attackState ? 1 : 0);
}

#include "combat/target/enemy_avatars.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "combat/data/combat_system_tools.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/map_lookups.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "world/entity/entity_creature.h"

using platform::Ref;

namespace {
struct ScriptNames : foundation::Names<ScriptNames> {
  const std::string CSCALL_ON_ENEMY_AVATAR_ID_CHANGE = Text(144);
  const std::string CSCALL_ON_ENEMY_AVATAR_STATE_CHANGE = Text(145);
};
}  // namespace

void EnemyAvatars::CheckEnemyAvatar() {
  if (!lock.MapHas(map_helper::GetPvpShow)) return;
  if (LetGo()) SortEnemyAvatar();
  if (!lock.IsAlive() || !GetSlotOf(Nobody)) return;
  for (const uint32_t eid : FindNew()) {
    EnemyAvatar* const slot = GetSlotOf(Nobody);
    if (!slot) return;
    *slot = {eid};
    SortEnemyAvatar();
  }
}

bool EnemyAvatars::LetGo() {
  bool hasGone = false;
  for (EnemyAvatar& enemy : found) {
    if (enemy.eid == Nobody || IsEnemyAvatarTarget(enemy.eid)) continue;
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
std::vector<uint32_t> EnemyAvatars::FindNew() {
  std::vector<uint32_t> enemies;
  lock.ForTargets([&](const EntityCreature& creature, float) {
    if (PlayerLockTargetManager::IsPlayerKind(creature) && !GetSlotOf(creature.id))
      enemies.push_back(creature.id);
  });
  return enemies;
}

EnemyAvatars::EnemyAvatar* EnemyAvatars::GetSlotOf(uint32_t eid) {
  const auto slot = std::ranges::find(found, eid, &EnemyAvatar::eid);
  return slot == found.end() ? nullptr : &*slot;
}

void EnemyAvatars::RefreshEnemyAvatarAttackState(uint32_t eid) {
  EnemyAvatar* const enemy = eid == Nobody ? nullptr : GetSlotOf(eid);
  if (!enemy || std::exchange(enemy->attackState, true)) return;
  SortEnemyAvatar();
}

void EnemyAvatars::ResetEnemyAvatarList() {
  found = {};
  SortEnemyAvatar();
}

// The scripts hear of each slot anew. What they do then may change who is there, and end the player.
void EnemyAvatars::SortEnemyAvatar() {
  for (size_t slot = 0; slot < SlotCount; ++slot) Show(slot, {});
  for (size_t slot = 0; slot < SlotCount; ++slot) Show(slot, GetRanked(slot));
}

EnemyAvatars::EnemyAvatar EnemyAvatars::GetRanked(size_t place) const {
  enum { Attacker, Other, Empty };
  std::array ranked = found;
  std::ranges::stable_sort(ranked, {}, [](const EnemyAvatar& enemy) {
    return enemy.eid == Nobody ? Empty : enemy.attackState ? Attacker : Other;
  });
  return ranked[place];
}

void EnemyAvatars::Show(size_t slot, const EnemyAvatar& enemy) {
  if (!lock.IsAlive()) return;
  const ScriptNames& names = ScriptNames::Instance();
  const auto number = static_cast<int32_t>(slot) + 1;
  const EnemyAvatar before = std::exchange(shown[slot], enemy);
  if (before.eid != enemy.eid) TellScripts(names.CSCALL_ON_ENEMY_AVATAR_ID_CHANGE, number, enemy.eid);
  const bool isStillThere = shown[slot] == enemy;
  if (isStillThere && before.attackState != enemy.attackState)
    TellScripts(names.CSCALL_ON_ENEMY_AVATAR_STATE_CHANGE, number, enemy.attackState ? 1 : 0);
}

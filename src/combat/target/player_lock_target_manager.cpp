#include "combat/target/player_lock_target_manager.h"

#include <cstdlib>
#include <limits>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/map_lookups.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/number_text.h"
#include "lua/driver/tell_scripts.h"
#include "scene/path/safe_area_manager.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
using Params = global_params_helper;

struct LockNames : foundation::Names<LockNames> {
  const std::string update = Text(146);
  const std::string set_fight_idle_state_req = Text(147);
  const std::string CSCALL_CONTROL_UI = Text(148);
  const std::string inSafeArea = Text(269);
};

bool IsOfKind(const EntityCreature& creature, const std::string EntityConfig::*one,
              const std::string EntityConfig::*other) {
  const EntityConfig& types = EntityConfig::Instance();
  return creature.entityType == types.*one || creature.entityType == types.*other;
}
}  // namespace

PlayerLockTargetManager::PlayerLockTargetManager(EntityPlayer& player)
    : player(player),
      lockDistance(Params::GetFloats<2>(GlobalParamId::lockTargetDis)[0]),
      releaseDistance(Params::GetFloats<2>(GlobalParamId::lockTargetDis)[1]),
      searchRange(Params::player_ai_search_range()),
      lockDuration(static_cast<float>(foundation::ParseNumber<int32_t>(
                       Params::GetGlobalParam(GlobalParamId::camera_lock_target_time))) /
                   config::MsPerSecond) {
  VornWorld::RegisterUpdate(LockNames::Instance().update,
                            Action<>::Of<&PlayerLockTargetManager::Update>(this));
}

// ---- In each frame ----

// Whatever scripts hear of may end the player.
void PlayerLockTargetManager::Update() {
  constexpr float SecondsBetweenChecks = 0.2f;
  if (!player || !player->actor) return;
  const float now = EnginePropUtils::Now();
  if (now - lastCheckTime > SecondsBetweenChecks) {
    lastCheckTime = now;
    enemies.CheckEnemyAvatar();
  }
  if (!player || !player->isInWorld) return;
  SetInSafeArea(SafeAreaManager::GetInstance().IsSafeArea(player->position.x, player->position.z));
  if (!player || !player->isInWorld) return;

  const bool isTimeForPick = Shared().IsAutoFindTarget && player->target_id() == 0 &&
                             ControlStickState::Instance().isDragging &&
                             now - lastPickTime > Shared().AutoFindTargetFrequency;
  if (isTimeForPick) {
    lastPickTime = now;
    FindNewTarget();
  }
  if (player && player->isInWorld && player->target_id() != 0) KeepTarget();
}

void PlayerLockTargetManager::KeepTarget() {
  arrow.PointAt(lockTarget ? lockTarget->actor : nullptr);
  const bool isTimeOver = lockEndTime > 0 && EnginePropUtils::Now() > lockEndTime;
  if (isTimeOver) lockEndTime = 0;
  if (isTimeOver || !CheckOldTarget()) ClearTarget();
}

bool PlayerLockTargetManager::CheckOldTarget() const {
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(player->target_id());
  return target && !target->clearTarget() && target->CanSearch() && DistanceTo(*target) <= releaseDistance;
}

// ---- He gets a target ----

void PlayerLockTargetManager::FindNewTarget() {
  uint32_t chosen = 0;
  std::pair best(std::numeric_limits<int>::max(), 0.0f);
  ForTargets([&](const EntityCreature& creature, float distance) {
    const std::pair rank(GetPriority(creature), distance);
    if (rank < best) {
      best = rank;
      chosen = creature.id;
    }
  });
  if (chosen != 0) player->SetTargetId(chosen);
}

// The lower, the better.
int PlayerLockTargetManager::GetPriority(const EntityCreature& creature) const {
  enum { Player, Boss, Monster };
  const int kind = IsPlayerKind(creature)                                     ? Player
                   : player->showBossBloodType.contains(creature.monsterType) ? Boss
                                                                              : Monster;
  return isMonsterFirst && kind == Player ? Monster + 1 : kind;
}

void PlayerLockTargetManager::LockTarget(float duration) {
  FindNewTarget();
  if (player && player->target_id() != 0) lockEndTime = EnginePropUtils::Now() + duration;
}

void PlayerLockTargetManager::BattleAutoLockTarget() {
  if (player->target_id() == 0) LockTarget(lockDuration);
}

void PlayerLockTargetManager::FindTargetBySwitchButton() {
  constexpr float Everywhere = std::numeric_limits<float>::infinity();
  const Ref<EntityCreature> present = CombatSystemTools::GetCreatureByID(player->target_id());
  const float presentDistance = present ? DistanceTo(*present) : 0;
  std::pair<float, uint32_t> nearest(Everywhere, 0), next(Everywhere, 0);
  ForTargets([&](const EntityCreature& creature, float distance) {
    if (distance < nearest.first) nearest = {distance, creature.id};
    if (distance > presentDistance && distance < next.first) next = {distance, creature.id};
  });
  player->SetTargetId(next.second != 0 ? next.second : nearest.second);
}

void PlayerLockTargetManager::FindTargetByAI() {
  if (isInSafeArea) ClearTarget();
  if (player->target_id() != 0) {
    const Entity* const target = VornWorld::GetEntity(player->target_id());
    const auto* const creature = dynamic_cast<const EntityCreature*>(target);
    if (!target || (creature && CanBeTarget(*creature, false))) return;
  }
  player->SetTargetId(0);

  float nearest = std::numeric_limits<float>::infinity();
  uint32_t monster = 0, redName = 0, otherPlayer = 0, ownPlayer = 0;
  const bool hasRedNames = player->map_id() != 0 && map_helper::GetUseRedName(player->map_id());
  ForTargets(searchRange, [&](const EntityCreature& creature, float distance) {
    const bool isOther = creature.faction_id != player->faction_id;
    if (IsMonsterKind(creature) && distance < nearest) {
      nearest = distance;
      monster = creature.id;
    }
    if (IsPlayerKind(creature)) {
      uint32_t& first = isOther ? otherPlayer : ownPlayer;
      if (first == 0) first = creature.id;
    }
    if (isOther && hasRedNames && creature.pk_value != 0) redName = creature.id;
  });
  const uint32_t somebody = redName != 0 ? redName : otherPlayer != 0 ? otherPlayer : ownPlayer;
  const bool takesMonster = monster != 0 && (isMonsterFirst || somebody == 0);
  const uint32_t chosen = takesMonster ? monster : somebody;
  if (chosen != 0) player->SetTargetId(chosen);
}

void PlayerLockTargetManager::OnTouchEntity(uint32_t id) {
  const Ref<EntityCreature> creature = CombatSystemTools::GetCreatureByID(id);
  if (creature && CanBeTarget(*creature, true)) player->SetTargetId(id);
}

void PlayerLockTargetManager::ClearTarget() {
  if (player->target_id() != 0) player->SetTargetId(0);
}

void PlayerLockTargetManager::SetTarget(uint32_t id) {
  lockTarget = CombatSystemTools::GetCreatureByID(id);
  arrow.PointAt(lockTarget ? lockTarget->actor : nullptr);
}

// ---- Who may be one ----

bool PlayerLockTargetManager::CanBeTarget(const EntityCreature& creature, bool exceptSame) const {
  return !isInSafeArea && creature.GetTransform() && &creature != player.Get() &&
         !(exceptSame && creature.id == player->target_id()) && CanBeFound(creature) &&
         !IsForbiddenBoss(creature) && IsEnemy(creature);
}

bool PlayerLockTargetManager::CanBeFound(const EntityCreature& creature) const {
  return creature.cur_hp() > 0 && creature.CanSearch() &&
         !SafeAreaManager::GetInstance().IsSafeArea(creature.position.x, creature.position.z);
}

bool PlayerLockTargetManager::IsForbiddenBoss(const EntityCreature& creature) const {
  return isInBossTire && player->showBossBloodType.contains(creature.monsterType);
}

// People, pets, treasures and spirits never are.
bool PlayerLockTargetManager::IsEnemy(const EntityCreature& creature) const {
  const bool isOther = creature.faction_id != player->faction_id;
  return IsPlayerKind(creature) ? isOther || IsEnemyByPk(creature) : IsMonsterKind(creature) && isOther;
}

// Of the player's own side.
bool PlayerLockTargetManager::IsEnemyByPk(const EntityCreature& other) const {
  enum PkMode { Strangers = 1, Everybody, OtherServers };
  const int32_t map = player->map_id();
  if (map == 0) return false;
  if (other.pk_value != 0 && map_helper::GetUseRedName(map)) return true;
  if (!map_helper::GetUsePkMode(map)) return false;
  const bool isCompatriot = other.server_id == player->server_id;
  const bool isFriend = (other.team_id != 0 && other.team_id == player->team_id) ||
                        (!other.guild_name.empty() && other.guild_name == player->guild_name);
  switch (player->pk_mode) {
    case Strangers: return !(isCompatriot && isFriend) && HasPk100(other);
    case Everybody: return HasPk100(other);
    case OtherServers: return !isCompatriot;
    default: return false;
  }
}

// Their levels are near enough.
bool PlayerLockTargetManager::HasPk100(const EntityCreature& other) const {
  constexpr int Most = 100;
  return std::abs(other.level() - player->level()) <= Most ||
         !map_helper::GetHasKillLevelLimit(player->map_id());
}

bool PlayerLockTargetManager::IsPlayerKind(const EntityCreature& creature) {
  return IsOfKind(creature, &EntityConfig::ENTITY_TYPE_NAME_AVATAR,
                  &EntityConfig::ENTITY_TYPE_NAME_FAKE_PEOPLE);
}

bool PlayerLockTargetManager::IsMonsterKind(const EntityCreature& creature) {
  return IsOfKind(creature, &EntityConfig::ENTITY_TYPE_NAME_MONSTER, &EntityConfig::ENTITY_TYPE_NAME_DUMMY);
}

float PlayerLockTargetManager::DistanceTo(const EntityCreature& creature) const {
  return Distance(creature.position, player->position);
}

bool PlayerLockTargetManager::IsNear(const EntityCreature& creature) const {
  return DistanceTo(creature) <= lockDistance;
}

// Most are far away, so that is asked first.
void PlayerLockTargetManager::ForTargets(float range, const Visit& visit) const {
  for (const uint32_t id : VornWorld::EntityIDs().items) {
    Entity* const entity = VornWorld::GetEntity(id);
    const float distance = Distance(entity->position, player->position);
    if (distance > range) continue;
    auto* const creature = dynamic_cast<EntityCreature*>(entity);
    if (creature && CanBeTarget(*creature, true)) visit(*creature, distance);
  }
}

// ---- Safe areas ----

void PlayerLockTargetManager::SetInSafeArea(bool isSafe) {
  if (std::exchange(isInSafeArea, isSafe) == isSafe) return;
  ReportSafeArea();
  if (isSafe && player) ClearTarget();
}

// His model, the server and the scripts. What fails there must not be told again in the next frame.
void PlayerLockTargetManager::ReportSafeArea() {
  enum { AtEase, Ready };
  constexpr int32_t BattleInterface = 2;
  const LockNames& names = LockNames::Instance();
  const int32_t stance = isInSafeArea ? AtEase : Ready;
  RunLogged(names.inSafeArea, [&] {
    player->SetActorMode(stance);
    if (player->actor) player->actor->inSafeArea = isInSafeArea;
    player->RpcCall(names.set_fight_idle_state_req, {stance});
    player->SetAttr(names.inSafeArea, isInSafeArea);
  });
  TellScripts(names.CSCALL_CONTROL_UI, !isInSafeArea, BattleInterface);
}

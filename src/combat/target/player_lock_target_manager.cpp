#include "combat/target/player_lock_target_manager.h"

#include <cstdlib>
#include <limits>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "combat/managers/control_ui.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/map_lookups.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "scene/path/safe_area_manager.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
using Params = global_params_helper;

struct LockNames : foundation::Names<LockNames> {
  const std::string update = Text(146);
  const std::string set_fight_idle_state_req = Text(147);
  const std::string inSafeArea = Text(269);
};
}  // namespace

PlayerLockTargetManager::PlayerLockTargetManager(EntityPlayer& player)
    : player(player),
      lockDistance(Params::GetFloats<2>(GlobalParamId::lockTargetDis)[0]),
      releaseDistance(Params::GetFloats<2>(GlobalParamId::lockTargetDis)[1]),
      searchRange(Params::player_ai_search_range()),
      lockDuration(static_cast<float>(Params::GetInt(GlobalParamId::camera_lock_target_time)) /
                   config::MsPerSecond) {
  VornWorld::RegisterUpdate(LockNames::Instance().update,
                            Action<>::Of<&PlayerLockTargetManager::Update>(this));
}

// ---- In each frame ----

// Scripts hear of each step, and may end the player: then this object has ended, too.
void PlayerLockTargetManager::Update() {
  constexpr float SecondsBetweenChecks = 0.2f;
  if (!player->actor) return;
  const double now = EnginePropUtils::Now();
  if (now - lastCheckTime > SecondsBetweenChecks) {
    lastCheckTime = now;
    enemies.CheckEnemyAvatar();
  }
  if (IsAlive())
    SetInSafeArea(SafeAreaManager::GetInstance().IsSafeArea(player->position.x, player->position.z));
  if (IsAlive()) PickTarget(now);
  if (IsAlive()) KeepTarget(now);
}

void PlayerLockTargetManager::PickTarget(double now) {
  const Switches& switches = Shared();
  const bool isTime = switches.IsAutoFindTarget && player->target_id() == 0 &&
                      ControlStickState::Instance().isDragging &&
                      now - lastPickTime > switches.AutoFindTargetFrequency;
  if (!isTime) return;
  lastPickTime = now;
  FindNewTarget();
}

void PlayerLockTargetManager::KeepTarget(double now) {
  const bool isTimeOver = lockEndTime > 0 && now > lockEndTime;
  if (isTimeOver) lockEndTime = 0;  // also without a target, or the player would lose the next one
  if (player->target_id() == 0) return;
  arrow.PointAt(lockTarget ? lockTarget->actor : nullptr);
  if (isTimeOver || !CheckOldTarget()) ClearTarget();
}

bool PlayerLockTargetManager::CheckOldTarget() const {
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(player->target_id());
  return target && !target->clearTarget() && target->CanSearch() && DistanceTo(*target) <= releaseDistance;
}

// ---- The player gets a target ----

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
  if (IsAlive() && player->target_id() != 0) lockEndTime = EnginePropUtils::Now() + duration;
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
  if (!IsAlive() || HasGoodTarget()) return;
  player->SetTargetId(0);
  if (!IsAlive()) return;
  if (const uint32_t chosen = ChooseForAI()) player->SetTargetId(chosen);
}

// True also for a target that isn't there any more: the next frame drops that.
bool PlayerLockTargetManager::HasGoodTarget() const {
  if (player->target_id() == 0) return false;
  const Entity* const target = VornWorld::GetEntity(player->target_id());
  const auto* const creature = dynamic_cast<const EntityCreature*>(target);
  return !target || (creature && CanBeTarget(*creature, false));
}

// Gives the nearest monster. Without monsters it is the last player with a red name, else the first of
// another side, else the first of all.
uint32_t PlayerLockTargetManager::ChooseForAI() const {
  float nearest = std::numeric_limits<float>::infinity();
  uint32_t monster = 0, redName = 0, stranger = 0, comrade = 0;
  const bool hasRedNames = MapHas(map_helper::GetUseRedName);
  ForTargets(searchRange, [&](const EntityCreature& creature, float distance) {
    const bool isOther = IsOfOtherSide(creature);
    if (IsMonsterKind(creature) && distance < nearest) {
      nearest = distance;
      monster = creature.id;
    }
    if (IsPlayerKind(creature)) {
      uint32_t& first = isOther ? stranger : comrade;
      if (first == 0) first = creature.id;
    }
    if (isOther && hasRedNames && creature.pk_value != 0) redName = creature.id;
  });
  const uint32_t somebody = redName != 0 ? redName : stranger != 0 ? stranger : comrade;
  const bool takesMonster = monster != 0 && (isMonsterFirst || somebody == 0);
  return takesMonster ? monster : somebody;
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
  const bool isPresentOne = creature.id == player->target_id();
  return !isInSafeArea && creature.GetTransform() && &creature != player.Get() &&
         !(exceptSame && isPresentOne) && CanBeFound(creature) && CanFight(creature) &&
         !IsForbiddenBoss(creature) && (IsOfOtherSide(creature) || IsEnemyByPk(creature));
}

bool PlayerLockTargetManager::CanBeFound(const EntityCreature& creature) const {
  return creature.CanSearch() && creature.cur_hp() > 0 &&
         !SafeAreaManager::GetInstance().IsSafeArea(creature.position.x, creature.position.z);
}

// People, pets, treasures and spirits don't fight.
bool PlayerLockTargetManager::CanFight(const EntityCreature& creature) {
  return IsPlayerKind(creature) || IsMonsterKind(creature);
}

bool PlayerLockTargetManager::IsForbiddenBoss(const EntityCreature& creature) const {
  return isInBossTire && player->showBossBloodType.contains(creature.monsterType);
}

bool PlayerLockTargetManager::IsOfOtherSide(const EntityCreature& creature) const {
  return creature.faction_id != player->faction_id;
}

// What the map and the player's own choice allow among players of one side.
bool PlayerLockTargetManager::IsEnemyByPk(const EntityCreature& other) const {
  enum PkMode { Strangers = 1, Everybody, OtherServers };
  if (!IsPlayerKind(other)) return false;
  if (other.pk_value != 0 && MapHas(map_helper::GetUseRedName)) return true;
  if (!MapHas(map_helper::GetUsePkMode)) return false;
  const bool isCompatriot = other.server_id == player->server_id;
  switch (player->pk_mode) {
    case Strangers: return !(isCompatriot && IsFriend(other)) && HasPk100(other);
    case Everybody: return HasPk100(other);
    case OtherServers: return !isCompatriot;
    default: return false;
  }
}

bool PlayerLockTargetManager::IsFriend(const EntityCreature& other) const {
  return (other.team_id != 0 && other.team_id == player->team_id) ||
         (!other.guild_name.empty() && other.guild_name == player->guild_name);
}

// True if the levels of the two are near enough.
bool PlayerLockTargetManager::HasPk100(const EntityCreature& other) const {
  constexpr int Most = 100;
  return std::abs(other.level() - player->level()) <= Most || !MapHas(map_helper::GetHasKillLevelLimit);
}

bool PlayerLockTargetManager::MapHas(bool (*rule)(int32_t map)) const {
  return player->map_id() != 0 && rule(player->map_id());
}

bool PlayerLockTargetManager::IsPlayerKind(const EntityCreature& creature) {
  const EntityConfig& types = EntityConfig::Instance();
  return creature.entityType == types.ENTITY_TYPE_NAME_AVATAR ||
         creature.entityType == types.ENTITY_TYPE_NAME_FAKE_PEOPLE;
}

bool PlayerLockTargetManager::IsMonsterKind(const EntityCreature& creature) {
  const EntityConfig& types = EntityConfig::Instance();
  return creature.entityType == types.ENTITY_TYPE_NAME_MONSTER ||
         creature.entityType == types.ENTITY_TYPE_NAME_DUMMY;
}

float PlayerLockTargetManager::DistanceTo(const EntityCreature& creature) const {
  return Distance(creature.position, player->position);
}

bool PlayerLockTargetManager::IsNear(const EntityCreature& creature) const {
  return DistanceTo(creature) <= lockDistance;
}

// Most creatures are far away, so the distance is asked first.
void PlayerLockTargetManager::ForTargets(float range, const Visit& visit) const {
  const Vector3 center = player->position;
  for (const uint32_t id : VornWorld::EntityIDs().items) {
    const Entity* const entity = VornWorld::GetEntity(id);
    if (!entity) continue;  // scripts can write into the list
    const float distance = Distance(entity->position, center);
    if (!(distance <= range)) continue;  // also if it is no number
    const auto* const creature = dynamic_cast<const EntityCreature*>(entity);
    if (creature && CanBeTarget(*creature, true)) visit(*creature, distance);
  }
}

// ---- Safe areas ----

// Each step may fail or end the player, and none is told again in the next frame.
void PlayerLockTargetManager::SetInSafeArea(bool isSafe) {
  if (std::exchange(isInSafeArea, isSafe) == isSafe) return;
  TakeStance();
  if (isSafe) RunLogged(LockNames::Instance().inSafeArea, [this] { ClearTarget(); });
  if (IsAlive()) TellOfSafeArea();
}

void PlayerLockTargetManager::ForceRefreshInSafeArea() {
  TakeStance();
  TellOfSafeArea();
}

void PlayerLockTargetManager::TakeStance() {
  enum { AtEase, Ready };
  const int32_t stance = isInSafeArea ? AtEase : Ready;
  player->SetActorMode(stance);
  if (player->actor) player->actor->inSafeArea = isInSafeArea;
  player->RpcCall(LockNames::Instance().set_fight_idle_state_req, {stance});
}

void PlayerLockTargetManager::TellOfSafeArea() {
  const LockNames& names = LockNames::Instance();
  RunLogged(names.inSafeArea, [&] { player->SetAttr(names.inSafeArea, isInSafeArea); });
  if (IsAlive()) ControlUI(!isInSafeArea, InterfacePart::Battle);
}

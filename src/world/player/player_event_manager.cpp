#include "world/player/player_event_manager.h"

#include "combat/data/combat_system_tools.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct PlayerEventNames : foundation::Names<PlayerEventNames> {
  const std::string update = Text(11146);
  const std::string CSCALL_AUTO_FIGHT = Text(11147);
  const std::string CSCALL_BREAK_TELEPORT_SING = Text(11148);
  const std::string CSCALL_BREAK_COLLECT_SING = Text(11149);
  const std::string CSCALL_RIDE_HIDE = Text(11150);
};

// Why automatic fighting is called for.
constexpr const char *ByIdleness = "1", *ByBlow = "2";

void SetInAttackState(EntityPlayer& player, bool state) {
  RunLogged("inAttackState", [&] { player.SetInAttackState(state); });
}

bool IsOtherPlayer(const Ref<EntityCreature>& creature) {
  return creature && creature->entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR;
}

void BreakSinging(const Ref<EntityPlayer>& player) {
  const PlayerEventNames& names = PlayerEventNames::Instance();
  if (player && player->isTeleportSing) TellScripts(names.CSCALL_BREAK_TELEPORT_SING);
  if (player && player->isCollectSing) TellScripts(names.CSCALL_BREAK_COLLECT_SING);
}
}  // namespace

void PlayerEventManager::OnPlayerEnterWorld() {
  VornWorld::RegisterUpdate(PlayerEventNames::Instance().update,
                            Action<>::Of<&PlayerEventManager::Update>(this));
  lastMoveTime = EnginePropUtils::Now();
  RunLogged("player events", [this] { fightDuration = global_params_helper::no_fight_state_time(); });
  RunLogged("player events", [this] { idleAfter = global_params_helper::no_move_state_time(); });
}

void PlayerEventManager::OnPlayerLeaveWorld() {
  VornWorld::UnregisterUpdate(PlayerEventNames::Instance().update,
                              Action<>::Of<&PlayerEventManager::Update>(this));
}

// ---- Time passes ----

void PlayerEventManager::Update() {
  constexpr float SecondsBetween = 1;
  const double now = EnginePropUtils::Now();
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (player && now - lastCastTime > fightDuration) SetInAttackState(*player, false);
  if (!player || now - lastCheckTime <= SecondsBetween) return;
  lastCheckTime = now;
  OneSecondTick(*player);
}

// Who pushes the stick moves, even if something is in his way.
void PlayerEventManager::OneSecondTick(const EntityPlayer& player) {
  constexpr float Step = 0.1f;  // metres
  if (Distance(player.position, lastPosition) > Step || ControlStickState::Instance().strength > 0)
    lastMoveTime = EnginePropUtils::Now();
  lastPosition = player.position;
  if (player.isOpenAutoFightCheck && IsIdle())
    TellScripts(PlayerEventNames::Instance().CSCALL_AUTO_FIGHT, ByIdleness);
}

bool PlayerEventManager::IsIdle() const { return EnginePropUtils::Now() - lastMoveTime > idleAfter; }

// ---- He fights ----

void PlayerEventManager::CastSpell() {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player) return;
  lastCastTime = EnginePropUtils::Now();
  SetInAttackState(*player, true);
  if (player && player->IsRidingValid()) TellScripts(PlayerEventNames::Instance().CSCALL_RIDE_HIDE);
}

void PlayerEventManager::OnHitAndDamageOther(uint32_t target) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player) return;
  if (IsOtherPlayer(CombatSystemTools::GetCreatureByID(target)))
    player->hitOrBeHitTime = EnginePropUtils::Now();
  if (player->lockTargetManager)
    RunLogged("target lock", [&] { player->lockTargetManager->BattleAutoLockTarget(); });
}

void PlayerEventManager::BeHit(uint32_t attacker) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  BreakSinging(player);
  const Ref<EntityCreature> striker = CombatSystemTools::GetCreatureByID(attacker);
  if (!player || !striker) return;
  if (IsOtherPlayer(striker)) {
    player->hitOrBeHitTime = EnginePropUtils::Now();
    if (player->lockTargetManager) player->lockTargetManager->RefreshEnemyAvatarAttackState(attacker);
  }
  if (player && IsIdle()) TellScripts(PlayerEventNames::Instance().CSCALL_AUTO_FIGHT, ByBlow);
}

void PlayerEventManager::OnDeath() { BreakSinging(EntityPlayer::Shared().Player); }

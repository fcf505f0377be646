#include "combat/data/combat_system_tools.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <string>
#include <utility>

#include "combat/target/player_billboard_manager.h"
#include "config/lookups/creature_lookups.h"
#include "config/tables/xml_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/time/timer_heap.h"
#include "platform/core/engine_log.h"
#include "platform/math/level.h"
#include "platform/physics/physics.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
using enum AttackType;
constexpr std::pair<AttackType, std::string_view> Names[] = {
    {NONE, "NONE"},
    {ATTACK_HIT, "ATTACK_HIT"},
    {ATTACK_CRITICAL, "ATTACK_CRITICAL"},
    {ATTACK_STRIKE, "ATTACK_STRIKE"},
    {ATTACK_MISS, "ATTACK_MISS"},
    {TREAT, "TREAT"},
    {PARRY, "PARRY"},
    {DEADLY, "DEADLY"},
    {ABSORB, "ABSORB"},
    {INVINCIBLE, "INVINCIBLE"},
    {GET_HIT, "GET_HIT"},
    {PET_HIT, "PET_HIT"},
    {TREASURE_HIT, "TREASURE_HIT"},
    {UNYIELDING, "UNYIELDING"},
    {BACKFIRE, "BACKFIRE"},
};

std::string NameOf(AttackType type) {
  for (const auto& [known, name] : Names) {
    if (known == type) return std::string(name);
  }
  return std::to_string(static_cast<int32_t>(type));
}
}  // namespace

Ref<EntityCreature> CombatSystemTools::GetCreatureByID(uint32_t id) {
  return Ref<Entity>(VornWorld::GetEntity(id)).As<EntityCreature>();
}

float CombatSystemTools::CalculateDistanceBetween(const EntityCreature& a, const EntityCreature& b) {
  return Length(Level(a.position - b.position));
}

Vector3 CombatSystemTools::GetGroundPosition(Vector3 point) {
  constexpr float Reach = 2000;
  const LayerMask terrain = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_TERRAIN);
  const std::optional<Hit> hit = Physics::CastRay({point, -Vector3::Up}, Reach, terrain);
  return hit ? hit->point : point;
}

// By then the creature may serve again, under another id.
void CombatSystemTools::DestroyLater(EntityCreature& creature, uint32_t ms) {
  const auto destroy = [creature = Ref(creature), id = creature.id] {
    if (creature->id == id) VornWorld::DestroyEntity(id);
  };
  TimerHeap::AddTimer(ms, 0, Action<>::Of(Ref(creature), destroy));
}

// ---- What is shown of a blow ----

namespace {
struct DamageRow {
  uint32_t bits;
  CombatSystemTools::DamageKind kind;
};
// The first row counts whose bits are all there.
constexpr DamageRow DamageKinds[] = {
    {DamageMode::Critical | DamageMode::Deadly, {ATTACK_CRITICAL, DEADLY}},
    {DamageMode::Critical | DamageMode::Parry, {ATTACK_CRITICAL, PARRY}},
    {DamageMode::Critical, {ATTACK_CRITICAL}},
    {DamageMode::Deadly, {DEADLY}},
    {DamageMode::Hit, {ATTACK_HIT}},
    {DamageMode::Treat, {TREAT}},
    {DamageMode::Parry, {PARRY}},
    {DamageMode::Invincible, {INVINCIBLE}},
    {DamageMode::Unyielding, {UNYIELDING}},
};

bool IsShowDamageMonster(const EntityCreature& attacker, const EntityPlayer& player) {
  return attacker.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER &&
         attacker.faction_id == player.faction_id &&
         XMLManager::monster().ContainsKey(attacker.monsterId()) &&
         monster_helper::GetShowDamage(attacker.monsterId());
}

// Whether the attacker fights for the player, who has made it or owns it.
bool IsOf(const EntityPlayer& player, const EntityCreature& attacker) {
  const EntityConfig& types = EntityConfig::Instance();
  const auto is = [&](const std::string& type) { return attacker.entityType == type; };
  const bool isTrap = is(types.ENTITY_TYPE_NAME_TRAP);
  const bool isMade = isTrap || is(types.ENTITY_TYPE_NAME_THROWOBJECT);
  const bool isOwned = isTrap || is(types.ENTITY_TYPE_NAME_PET) || is(types.ENTITY_TYPE_NAME_FABAO);
  return (isMade && attacker.castEntityId == player.id) || (isOwned && attacker.owner_id == player.id);
}

// The hit points of the player's target are shown without an end.
void ShowHitPoints(EntityPlayer& player, uint32_t id) {
  if (!player.billboardManager) return;
  const double end = EnginePropUtils::Now() + player.billboardManager->bloodMissTime;
  const auto [board, isNew] = player.showEntityDict.try_emplace(id, end);
  if (isNew) player.showEntityList.items.push_back(id);
  if (board->second > 0) board->second = end;
}
}  // namespace

CombatSystemTools::DamageKind CombatSystemTools::DamageMode2AttackType(uint32_t mode) {
  const auto* const row =
      std::ranges::find_if(DamageKinds, [&](const DamageRow& row) { return (mode & row.bits) == row.bits; });
  return row == std::end(DamageKinds) ? DamageKind() : row->kind;
}

bool CombatSystemTools::CanShowDamage(const EntityCreature& attacker, const EntityCreature& target) {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player) return false;
  const bool isShown = attacker.IsPlayer() || IsShowDamageMonster(attacker, *player);
  if (isShown) ShowHitPoints(*player, target.id);
  return isShown || target.IsPlayer() || IsOf(*player, attacker);
}

void CombatSystemTools::PrintDamageLog(std::string_view entityType, AttackType attackType, int64_t damage,
                                       bool isBuff) {
  platform::EngineLog::Info(fmt::format("{} {} attackType: {}, damage: {}", isBuff ? "Buff " : "", entityType,
                                        NameOf(attackType), damage));
}

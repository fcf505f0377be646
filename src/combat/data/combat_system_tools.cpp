#include "combat/data/combat_system_tools.h"

#include <string>
#include <utility>

#include "engine/core/world/vorn_world.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_creature.h"

using platform::Ref;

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

void CombatSystemTools::PrintDamageLog(std::string_view entityType, AttackType attackType, int64_t damage,
                                       bool isBuff) {
  platform::EngineLog::Info(fmt::format("{} {} attackType: {}, damage: {}", isBuff ? "Buff " : "", entityType,
                                        NameOf(attackType), damage));
}

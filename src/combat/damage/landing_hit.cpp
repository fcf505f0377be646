/*
 * Applies a hit whose damage is already settled. It finds both creatures by id, displays the hit,
 * then changes the target's hit points, passes the new value on and, at 0, puts the target into
 * its death state. A missing caster merely drops the display and its events, while a missing
 * target ends everything at once. Since each of these steps may run other code, the target is
 * checked again between them.
 */
#include "combat/damage/landing_hit.h"

#include "combat/damage/hit_display.h"
#include "combat/state/state_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/world/vorn_world.h"
#include "world/entity/entity_creature.h"
#include "world/player/player_event_manager.h"

using namespace platform;

namespace {
void Show(const EntityCreature& caster, EntityCreature& target, const SkillDamage& damage,
          CombatSystemTools::DamageKind kind) {
  PlayerEventManager& events = PlayerEventManager::GetInstance();
  if (damage.value > 0) {
    HitDisplay::TargetBeHit(caster, target);
    if (caster.IsPlayer()) events.OnHitAndDamageOther(target.id);
  }
  // A plain attack hit of 0 shows no number, while other kinds may show theirs even at 0.
  const bool isWorthIt = kind.main != AttackType::ATTACK_HIT || damage.value != 0;
  // Widened before the sign is turned, since the lowest int32_t has no positive counterpart. A
  // loss of 30 is shown as -30.
  if (CombatSystemTools::CanShowDamage(caster, target) && isWorthIt)
    HitDisplay::ShowNumber(target, &caster, -int64_t{damage.value}, kind);
  if (target.IsPlayer()) events.BeHit(caster.id);
}

void Die(EntityCreature& target) {
  constexpr uint32_t BodyStaysMs = 1000;
  target.stateManager->SetState(CreatureStateId::Death, true);
  if (target.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER)
    CombatSystemTools::DestroyLater(target, BodyStaysMs);
}
}  // namespace

// The scripts hear of each change, and may take anybody out of the world.
void LandingHit::Land() const {
  const Ref<EntityCreature> caster = CombatSystemTools::GetCreatureByID(casterID),
                            target = CombatSystemTools::GetCreatureByID(targetID);
  if (!target) return;
  // Holding the reference doesn't keep the creature in the world, so its id and its presence are
  // both compared afresh at each call.
  const auto isThere = [&] { return target && target->id == targetID && target->isInWorld; };
  const CombatSystemTools::DamageKind kind = CombatSystemTools::DamageMode2AttackType(damage.mode);
  if (caster) Show(*caster, *target, damage, kind);
  if (!isThere()) return;

  // With 30 hit points, a damage of 50 leaves 0, and a damage of -20 leaves 50.
  const int64_t oldHp = target->cur_hp(), newHp = oldHp < damage.value ? 0 : oldHp - damage.value;
  target->OnChangeHp(casterID, oldHp, newHp, static_cast<int32_t>(kind.main));
  if (!isThere()) return;
  VornWorld::SynEntityAttr(*target, EntityPropertyDefine::Instance().cur_hp, newHp);
  if (newHp == 0 && isThere()) Die(*target);
}

#include "combat/damage/hit_display.h"

#include "act/actor/act_actor.h"
#include "combat/data/item_of.h"
#include "config/lookups/global_params_helper.h"
#include "world/entity/entity_creature.h"
#include "world/player/performace_manager.h"

using namespace platform;

void HitDisplay::TargetBeHit(const EntityCreature& attacker, EntityCreature& target) {
  if (!target.actor) return;
  if (CombatSystemTools::CanShowDamage(attacker, target)) {
    const std::vector<float>& setting = global_params_helper::GetHighLightSetting();
    target.actor->equipController->HighLight(ItemOf(setting, 0), ItemOf(setting, 1));
  }
  target.OnHit();
}

void HitDisplay::ShowNumber(const EntityCreature& target, const EntityCreature* attacker, int64_t amount,
                            CombatSystemTools::DamageKind kind) {
  if (!target.actor) return;
  const Vector3 source = attacker && attacker->actor ? attacker->actor->GetPosition() : Vector3();
  PerformaceManager::GetInstance().CreateDamageNumber({.targetPosition = target.actor->GetPosition(),
                                                       .sourcePosition = source,
                                                       .damage = amount,
                                                       .mainType = kind.main,
                                                       .subType = kind.sub,
                                                       .isPlayer = target.IsPlayer()});
  if (CombatSystemTools::Shared().IsPrintDamageLog)
    CombatSystemTools::PrintDamageLog((attacker ? *attacker : target).entityType, kind.main, amount,
                                      !attacker);
}

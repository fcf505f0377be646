#pragma once

#include <cstdint>

#include "combat/data/combat_system_tools.h"

// What one sees of hits and of lost hit points, besides the events of skills.
struct HitDisplay {
  // Lights up whoever is struck, if the player is to see that damage.
  static void TargetBeHit(const EntityCreature& attacker, EntityCreature& target);
  // Shows a number over the target, if it has a model. If `IsPrintDamageLog` is on, the log has it, too.
  // Without an attacker the damage comes from a buff.
  static void ShowNumber(const EntityCreature& target, const EntityCreature* attacker, int64_t amount,
                         CombatSystemTools::DamageKind kind);
};

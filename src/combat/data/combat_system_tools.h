#pragma once

#include <cstdint>
#include <string_view>

#include "combat/data/attack_type.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"

class EntityCreature;

// What all of a fight asks now and then.
class CombatSystemTools {
 public:
  struct Switches {
    bool IsPrintDamageLog = false;
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // Null if there is no such entity, or if it is no creature.
  static platform::Ref<EntityCreature> GetCreatureByID(uint32_t id);

  // One line in the engine log, for whoever balances fights. `isBuff`: no blow did it.
  static void PrintDamageLog(std::string_view entityType, AttackType attackType, int64_t damage, bool isBuff);
};

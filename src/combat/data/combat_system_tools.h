#pragma once

#include <cstdint>
#include <string_view>

#include "combat/data/attack_type.h"
#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

class EntityCreature;

// What all parts of a fight ask now and then.
class CombatSystemTools {
 public:
  struct Switches {
    bool IsPrintDamageLog = false;
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // Null if there is no such entity, or if it is no creature.
  static platform::Ref<EntityCreature> GetCreatureByID(uint32_t id);

  static float CalculateDistanceBetween(const EntityCreature& a, const EntityCreature& b);  // on level ground
  // The terrain below that point, or the point itself if there is none.
  static platform::Vector3 GetGroundPosition(platform::Vector3 point);

  // Takes the creature out of the world after so much real time, unless it has left by then.
  static void DestroyLater(EntityCreature& creature, uint32_t ms);

  // What the bits of a blow, as in `DamageMode`, mean for the number that is shown.
  struct DamageKind {
    AttackType main = AttackType::ATTACK_MISS, sub = AttackType::NONE;
    bool operator==(const DamageKind&) const = default;
  };
  static DamageKind DamageMode2AttackType(uint32_t mode);
  // Whether the player sees that damage: what he and his companions do, what is done to him, and what some
  // monsters of his side do. Asking also shows him the target's hit points for a while, if he or such a
  // monster has struck it.
  static bool CanShowDamage(const EntityCreature& attacker, const EntityCreature& target);

  // Writes a line to the engine log, for whoever balances fights. With `isBuff` no blow did the damage.
  static void PrintDamageLog(std::string_view entityType, AttackType attackType, int64_t damage, bool isBuff);
};

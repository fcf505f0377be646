#pragma once

#include <cstdint>
#include <vector>

class EntityCreature;
class SkillActionBase;

struct SkillDamage {
  int32_t value = 0;  // in hit points; may be below 0
  uint32_t mode = 0;  // bits of `DamageMode`
};

// A blow of one type of damage, from 1 to 6.
struct TypeBlow {
  int32_t damageType = 0;
  float damageBase = 0, spellPer = 1, spellAdd = 0;  // the damage, and what the skill makes of it
  float critFactor = 1, strikeFactor = 1;
};

struct SkillTypeDamage {
  float curDmg = 0;
  enum Flag : uint8_t { Usual, Critical, TrueStrike };  // no defence weakens a true strike
  uint8_t damageFlag = Usual;
};

// What a blow does where the client decides fights.
class SkillCalculate {
 public:
  // What a blow does by the attributes of both, and by luck.
  static SkillDamage CalculateDamage(const EntityCreature& caster, const EntityCreature& target,
                                     const SkillActionBase& action);

  // ---- By types of damage. Fights don't ask for these ----

  static SkillTypeDamage CalculateTypeDamage(const EntityCreature& attacker, const EntityCreature& defender,
                                             const TypeBlow& blow);
  // For each type, what the action's skill adds at its level.
  static std::vector<float> CalcDmgTypesRate(const SkillActionBase& action);
  static std::vector<float> CalcDmgTypesAdd(const SkillActionBase& action);

  // How much more is done, and how much less suffered, by the class of a defender who is a player. Else 0.
  static float GetDmgARCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetDmgRRCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  // Factors between players, against monsters of a higher level, and for what the action is made for.
  static float GetPvpCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetLevelCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetActionSpecialFactor(const EntityCreature& attacker, const EntityCreature& defender,
                                      const SkillActionBase& action, int32_t targetCount);
};

#pragma once

#include <cstdint>
#include <vector>

class EntityCreature;
class SkillActionBase;

struct SkillDamage {
  int32_t value = 0;  // in hit points; may be below 0
  uint32_t mode = 0;  // 0: it misses. Else the bits 1, it hits, and 2, it is critical
};

// A blow of one type of damage, from 1 to 6.
struct TypeBlow {
  int32_t damageType = 0;
  float damageBase = 0, spellPer = 1, spellAdd = 0;  // the damage, and what the skill makes of it
  float critFactor = 1, strikeFactor = 1;
};

struct SkillTypeDamage {
  float curDmg = 0;
  uint8_t damageFlag = 0;  // 1: critical, 2: a true strike, which no defence weakens
};

// What a blow does where the client decides fights.
class SkillCalculate {
 public:
  // By the attributes of both, and by luck.
  static SkillDamage CalculateDamage(const EntityCreature& caster, const EntityCreature& target,
                                     const SkillActionBase& action);

  // ---- By types of damage, which no fight heeds yet ----

  static SkillTypeDamage CalculateTypeDamage(const EntityCreature& attacker, const EntityCreature& defender,
                                             const TypeBlow& blow);
  // For each type, what the action's skill has at its level.
  static std::vector<float> CalcDmgTypesRate(const SkillActionBase& action);
  static std::vector<float> CalcDmgTypesAdd(const SkillActionBase& action);

  // By the defender's class, if that is a player: so much more is done, and so much less suffered.
  static float GetDmgARCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetDmgRRCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  // Factors between players, against monsters of a higher level, and for what the action is made for.
  static float GetPvpCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetLevelCorrect(const EntityCreature& attacker, const EntityCreature& defender);
  static float GetActionSpecialFactor(const EntityCreature& attacker, const EntityCreature& defender,
                                      const SkillActionBase& action, int32_t targetCount);
};

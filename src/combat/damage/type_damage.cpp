/*
 * Calculates damage by its type, along with separate correction factors for class, level, fights
 * between players and special actions. Each method stands alone and returns its number for the
 * caller to combine; none calls another or changes a creature. Attributes are read by number, in
 * runs with one entry per type or class, and count as fractions of 1 rather than ten-thousandths.
 * Factors that don't apply come back as 1, and class corrections as 0.
 */
#include <algorithm>

#include "combat/action/skill_action.h"
#include "combat/buff/buffer_manager.h"
#include "combat/damage/skill_calculate.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/combat_system_tools.h"
#include "combat/skill/skill_data.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "engine/core/constants/entity_config.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_creature.h"

using Damage = SkillCalculate;
using Creature = EntityCreature;

namespace {
// Attributes of fights, one for each type of damage or each class. These count from 1.
struct Attributes {
  int32_t first, count;

  float Of(const Creature& creature, int32_t kind) const {
    // Type 3 of `DamageAdded` is attribute 120 + 3 - 1 = 122. A kind outside the run reads as 0,
    // so that no neighbouring attribute is taken for it.
    return kind >= 1 && kind <= count ? creature.GetAttribute(first + kind - 1) : 0;
  }
};
constexpr Attributes DamageAdded{120, 6}, DamageReduced{130, 6}, Pierced{140, 6};
constexpr Attributes AddedToClass{163, 4}, ReducedFromClass{175, 4};
constexpr int32_t PvpAdded = 152, PvpReduced = 153;

bool IsAvatar(const Creature& creature) {
  return creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR;
}

// A list that is too short goes on with its last factor.
float LastAtLevel(const std::vector<float>& factors, const SkillActionBase& action) {
  const int32_t level = CombatLogicObjectPool::GetSkillData(action.skillID)->level;
  // With the factors 10, 20 and 30, level 5 gets 30. An empty list gives 0, which wipes out
  // whatever it scales. The level is tested first because a negative one would become huge as a
  // size_t.
  return factors.empty() || level < 1 ? 0 : factors[std::min<size_t>(level, factors.size()) - 1];
}

// Takes the list by value, so the action's own data stays as it is.
std::vector<float> Scaled(std::vector<float> types, float factor) {
  for (float& type : types) type *= factor;
  return types;
}
}  // namespace

SkillTypeDamage Damage::CalculateTypeDamage(const Creature& attacker, const Creature& defender,
                                            const TypeBlow& blow) {
  const int32_t type = blow.damageType;
  // Piercing makes up for reduction but can't push the share above 1: 0.2 pierced against 0.5
  // reduced lets 0.7 through, and 0.3 against 0.1 lets 1 through, not 1.2.
  const float through = std::min(Pierced.Of(attacker, type) + (1 - DamageReduced.Of(defender, type)), 1.0f);
  float factor = blow.critFactor;
  uint8_t flag = factor > 1 ? SkillTypeDamage::Critical : SkillTypeDamage::Usual;
  if (blow.strikeFactor > 1) {
    // Dividing by `through` cancels the later multiplication by it. With a strike factor of 1.5
    // and a share of 0.5 the factor is 3, and 0.5 * 3 is 1.5 again. If nothing gets through, the 0
    // avoids the division and the critical factor stands.
    factor = std::max(factor, through > 0 ? blow.strikeFactor / through : 0);
    if (factor > blow.strikeFactor) flag = SkillTypeDamage::TrueStrike;
  }
  // The added part of the skill isn't scaled by `spellPer`, yet all the factors below apply to it.
  const float base = blow.spellPer * blow.damageBase + blow.spellAdd;
  return {.curDmg = base * (DamageAdded.Of(attacker, type) + 1) * through * factor, .damageFlag = flag};
}

std::vector<float> Damage::CalcDmgTypesRate(const SkillActionBase& action) {
  constexpr float Whole = 10000;
  // The level factor is in ten-thousandths: 12000 multiplies each type's rate by 1.2. The one for
  // added damage, below, is used as it stands.
  return Scaled(*Effective<&SkillActionData::dmgTypesRate>(action),
                LastAtLevel(*Effective<&SkillActionData::dmgRateLvlFactors>(action), action) / Whole);
}

std::vector<float> Damage::CalcDmgTypesAdd(const SkillActionBase& action) {
  return Scaled(*Effective<&SkillActionData::dmgTypesAdd>(action),
                LastAtLevel(*Effective<&SkillActionData::dmgAddLvlFactors>(action), action));
}

float Damage::GetDmgARCorrect(const Creature& attacker, const Creature& defender) {
  // The class of the defender picks the attribute of the attacker: vocation 2 reads 163 + 2 - 1 =
  // 164.
  return IsAvatar(defender) ? AddedToClass.Of(attacker, defender.vocation) : 0;
}
float Damage::GetDmgRRCorrect(const Creature& attacker, const Creature& defender) {
  return IsAvatar(defender) ? ReducedFromClass.Of(attacker, defender.vocation) : 0;
}

float Damage::GetPvpCorrect(const Creature& attacker, const Creature& defender) {
  if (!IsAvatar(attacker) || !IsAvatar(defender)) return 1;
  return (1 + attacker.GetAttribute(PvpAdded)) * (1 - attacker.GetAttribute(PvpReduced));
}

float Damage::GetLevelCorrect(const Creature& attacker, const Creature& defender) {
  if (defender.entityType != EntityConfig::Instance().ENTITY_TYPE_NAME_DUMMY) return 1;
  // The positions in the configured list. A list too short for one that is read makes `at` throw.
  enum { Free, LostByLevel, Least };
  const std::vector<float>& factors = global_params_helper::DmgLevelFactors();
  const float above = static_cast<float>(defender.level() - attacker.level()) - factors.at(Free);
  // With the factors 5, 0.1 and 0.3, a defender 8 levels above is 3 beyond the free ones and takes
  // 0.7. At 20 above the formula gives -0.5, and 0.3 holds instead.
  return above <= 0 ? 1 : std::max(1 - above * factors.at(LostByLevel), factors.at(Least));
}

float Damage::GetActionSpecialFactor(const Creature& attacker, const Creature& defender,
                                     const SkillActionBase& action, int32_t targetCount) {
  enum { ByDistance = 1, ByBuffs, ByTargets };
  // The keys, and then a factor for each.
  const auto list = Effective<&SkillActionData::dmgSpecialArg>(action);
  // The list 300, 600, 1.5, 2 has two keys, and the factor of key 0 is at position 2. If the
  // length is odd, the last item is ignored.
  const auto count = static_cast<int32_t>(list->size() / 2);
  const auto key = [&](int32_t i) { return (*list)[i]; };
  const auto factor = [&](int32_t i) { return (*list)[count + i]; };

  switch (Effective<&SkillActionData::dmgSpecialType>(action)) {
    case ByDistance: {
      const float distance =
          CombatSystemTools::CalculateDistanceBetween(attacker, defender) * config::CmPerMetre;
      // Searched from the end, so the keys must rise for the largest one within the distance to
      // win. With the keys 300 and 600, a distance of 450 takes the factor of 300, and one of 200
      // takes none and gives 1.
      for (int32_t i = count - 1; i >= 0; --i) {
        if (key(i) <= distance) return factor(i);
      }
      return 1;
    }
    case ByBuffs: {
      float product = 1;
      for (int32_t i = 0; i < count; ++i) {
        // Every listed buff that the defender has counts, so two factors of 1.5 and 2 make 3.
        if (defender.bufferManager->ContainsBuffer(platform::ToInt(key(i)))) product *= factor(i);
      }
      return product;
    }
    case ByTargets:
      for (int32_t i = 0; i < count; ++i) {
        if (platform::ToInt(key(i)) == targetCount) return factor(i);
      }
      // Without a key for exactly this number the damage is split evenly, 0.25 each for 4 targets.
      // The count must not be 0 here.
      return 1.0f / static_cast<float>(targetCount);
    default: return 1;
  }
}

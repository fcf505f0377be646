/*
 * Works out how many hit points one blow takes, from the battle attributes of both sides and from
 * random draws. `CalculateDamage` builds a `Strike` for the pair, lets it draw whether the blow
 * hits, has it look up the rows of both levels, and then multiplies attack and skill factors by
 * the factors of the other methods. The level rows must be found before any method that compares
 * attributes through `Lead`. Physical and magic blows share the same formulas and differ in the
 * table of attribute ids they are given. Nothing is kept between two blows.
 */
#include "combat/damage/skill_calculate.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/action/skill_action.h"
#include "combat/data/attack_type.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_data.h"
#include "config/lookups/combat_lookups.h"
#include "engine/core/constants/battle_attri_config.h"
#include "engine/core/constants/entity_config.h"
#include "foundation/system/random_utils.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_player.h"

using platform::ToInt;

// ---- Which attributes count ----

namespace {
using Id = battle_attri_config;

constexpr float Whole = 10000;  // of a rate

// What attack and defence are made of.
struct Parts {
  // These are ids of attributes, not values. In a defence `rate` raises the base alone, while
  // `extraRate` raises base and added together.
  int32_t base, rate, added, extraRate, extraAdded;
};

// For a blow of the body, or for one of magic.
struct Kind {
  // The caster's.
  Parts attack;
  float addedShare;  // so much of the added attack counts without its extra rate
  int32_t penetration, penetrationRate;
  // The target's.
  int32_t shield;
  Parts defence;
  int32_t reduceRate;
};

constexpr int32_t PhysicalType = 1;  // all others are magic
constexpr Kind Physical{
    .attack = {Id::ATTRI_ID_PHY_ATK_BASE, Id::ATTRI_ID_PHY_ATK_RATE, Id::ATTRI_ID_PHY_ATK_ADDED,
               Id::ATTRI_ID_EXTRA_PHY_ATK_RATE, Id::ATTRI_ID_EXTRA_PHY_ATK_ADDED},
    .addedShare = 1,
    .penetration = Id::ATTRI_ID_PHY_DEF_PENETRATION,
    .penetrationRate = Id::ATTRI_ID_EXTRA_PHY_DEF_PENETRATION_RATE,
    .shield = Id::ATTRI_ID_SHIELD_DEFENSE,
    .defence = {Id::ATTRI_ID_PHY_DEF_BASE, Id::ATTRI_ID_PHY_DEF_RATE, Id::ATTRI_ID_PHY_DEF_ADDED,
                Id::ATTRI_ID_EXTRA_PHY_DEF_RATE, Id::ATTRI_ID_EXTRA_PHY_DEF_ADDED},
    .reduceRate = Id::ATTRI_ID_EXTRA_PHY_DEF_REDUCE_RATE,
};
constexpr Kind Magical{
    .attack = {Id::ATTRI_ID_MAG_ATK_BASE, Id::ATTRI_ID_MAG_ATK_RATE, Id::ATTRI_ID_MAG_ATK_ADDED,
               Id::ATTRI_ID_EXTRA_MAG_ATK_RATE, Id::ATTRI_ID_EXTRA_MAG_ATK_ADDED},
    .addedShare = 0,
    .penetration = Id::ATTRI_ID_MAG_DEF_PENETRATION,
    .penetrationRate = Id::ATTRI_ID_EXTRA_MAG_DEF_PENETRATION_RATE,
    .shield = Id::ATTRI_ID_MAG_RESISTANCE,
    .defence = {Id::ATTRI_ID_MAG_DEF_BASE, Id::ATTRI_ID_MAG_DEF_RATE, Id::ATTRI_ID_MAG_DEF_ADDED,
                Id::ATTRI_ID_EXTRA_MAG_DEF_RATE, Id::ATTRI_ID_EXTRA_MAG_DEF_ADDED},
    .reduceRate = Id::ATTRI_ID_EXTRA_MAG_DEF_REDUCE_RATE,
};

// The same strength is one attribute when striking and another when being struck, hence two ids.
struct Strength {
  int32_t casters, targets;
};
constexpr Strength AllPhysical{Id::ATTRI_ID_ALL_PHY_PROPERTY, Id::ATTRI_ID_ALL_PHY_PROPERTY_DEFENSE};
constexpr Strength AllMagical{Id::ATTRI_ID_ALL_MAG_PROPERTY, Id::ATTRI_ID_ALL_MAG_PROPERTY_DEFENSE};

// `own` belongs to this one element, `all` to its whole group, and both count towards the factor.
struct Element {
  int32_t property;
  Strength own, all;
};
constexpr Element Elements[] = {
    {11, {Id::ATTRI_ID_SLASHING_PROPERTY, Id::ATTRI_ID_SLASHING_PROPERTY_DEFENSE}, AllPhysical},
    {12, {Id::ATTRI_ID_PIERCING_PROPERTY, Id::ATTRI_ID_PIERCING_PROPERTY_DEFENSE}, AllPhysical},
    {13, {Id::ATTRI_ID_BLOW_PROPERTY, Id::ATTRI_ID_BLOW_PROPERTY_DEFENSE}, AllPhysical},
    {21, {Id::ATTRI_ID_FIRE_PROPERTY, Id::ATTRI_ID_FIRE_PROPERTY_DEFENSE}, AllMagical},
    {22, {Id::ATTRI_ID_ICE_PROPERTY, Id::ATTRI_ID_ICE_PROPERTY_DEFENSE}, AllMagical},
    {23, {Id::ATTRI_ID_LIGHT_PROPERTY, Id::ATTRI_ID_LIGHT_PROPERTY_DEFENSE}, AllMagical},
    {24, {Id::ATTRI_ID_DARK_PROPERTY, Id::ATTRI_ID_DARK_PROPERTY_DEFENSE}, AllMagical},
};
}  // namespace

// ---- Its factors ----

namespace {
using LevelRow = GameData::coefficient_level;
// By these a level divides the attributes for critical hits, for defence and for fights between players.
constexpr auto OfCritical = &LevelRow::__levelpram2;
constexpr auto OfDefence = &LevelRow::__levelpram3;
constexpr auto OfPvp = &LevelRow::__levelpram4;

struct Fighter {
  const EntityCreature& creature;

  float Get(int32_t attribute) const { return creature.GetBattleAttribute(attribute); }
  // Rates are stored in ten-thousandths: 2500 gives 0.25.
  float Rate(int32_t attribute) const { return Get(attribute) / Whole; }
  int32_t Level() const { return ToInt(Get(Id::ATTRI_ID_LEVEL)); }
};

// One blow between two creatures. It keeps references to them, so both must outlive it.
class Strike {
 public:
  Strike(const EntityCreature& caster, const EntityCreature& target) : caster{caster}, target{target} {}

  bool Hits() const {
    // A hit rate of 9500 against a miss rate of 500 gives a chance of 0.9. The test for more than
    // 0 is needed because a draw of exactly 0 would otherwise pass with a chance of 0.
    const float chance = (caster.Get(Id::ATTRI_ID_HIT_RATE) - target.Get(Id::ATTRI_ID_MISS_RATE)) / Whole;
    return chance > 0 && RandomUtils::GetRandomFloat() <= chance;
  }

  // False if the table lacks one of the levels, which it logs. What follows needs them.
  bool FindLevels() {
    first = coefficient_level_helper::GetData(caster.Level());
    second = coefficient_level_helper::GetData(target.Level());
    // In this mode each side's attributes are divided by the row of the other's level.
    if (EntityPlayer::Shared().isLibraMode) std::swap(first, second);
    return first && second;
  }

  bool IsCritical() const {
    // The lead, at most 1 either way, is itself the basic chance. A lead of 0.2 with an extra rate
    // of 500 and no resistance gives 0.25. The sum needs no clamping, since it is merely compared
    // with the draw.
    const float lead = Lead(caster.Get(Id::ATTRI_ID_CRIT), target.Get(Id::ATTRI_ID_ANTI_CRIT), OfCritical);
    return RandomUtils::GetRandomFloat() <=
           lead + caster.Rate(Id::ATTRI_ID_EXTRA_CRIT_RATE) - target.Rate(Id::ATTRI_ID_EXTRA_ANTI_CRIT_RATE);
  }
  float CriticalFactor() const {
    constexpr float Percent = 100;
    // The first attribute is in percent, the other two in ten-thousandths: 150 and 2000 against 0
    // give 1.5 + 0.2 = 1.7. The lower bound keeps a critical hit from being weaker than a usual
    // one.
    return std::clamp(caster.Get(Id::ATTRI_ID_CRIT_ATK_RATE) / Percent +
                          caster.Rate(Id::ATTRI_ID_CRIT_EXTRA_ATK_RATE) -
                          target.Rate(Id::ATTRI_ID_ANTI_CRIT_EXTRA_ATK_RATE),
                      1.0f, 2.5f);
  }

  // The attack rate strengthens the shield and not the attack: all fights are balanced by that.
  float Attack(const Kind& kind) const {
    const Parts& attack = kind.attack;
    // With a base of 1000, a shield of 200 and a rate of 5000, the first part is 1000 - 200 * 1.5
    // = 700. An added attack of 100 with an extra rate of 2000 then brings 120 to a physical blow,
    // but 20 to a magic one. The result may fall below 0 when the shield outweighs the attack.
    return caster.Get(attack.base) - target.Get(kind.shield) * (1 + caster.Rate(attack.rate)) +
           caster.Get(attack.added) * (kind.addedShare + caster.Rate(attack.extraRate)) +
           caster.Get(attack.extraAdded);
  }

  // What the defence lets through.
  float DefenceFactor(const Kind& kind) const {
    const Parts& parts = kind.defence;
    // A base of 100 at a rate of 1000, with 40 added, makes 150. An extra rate of 2000 lifts that
    // to 180, and the extra added part comes on top unscaled.
    const float defence = (target.Get(parts.base) * (1 + target.Rate(parts.rate)) + target.Get(parts.added)) *
                              (1 + target.Rate(parts.extraRate)) +
                          target.Get(parts.extraAdded);
    // Defence is the first value here, so outside libra mode the caster's level divides it and the
    // target's level divides the penetration. The clamp keeps the factor between 0, where nothing
    // gets through, and 1.
    return 1 - platform::Clamp01(Lead(defence, caster.Get(kind.penetration), OfDefence) +
                                 target.Rate(kind.reduceRate) - caster.Rate(kind.penetrationRate));
  }
  // A reduction of -10000 would make the damage endless, so that below -9999 counts as -9999.
  float Reduction() const { return std::max(1 + target.Rate(Id::ATTRI_ID_DAMAGE_REDUCE), 1 / Whole); }

  float PvpFactor() const {
    // Returning 1 leaves the product unchanged unless both are avatars.
    if (!caster.creature.IsAvatar() || !target.creature.IsAvatar()) return 1;
    const float lead = Lead(caster.Get(Id::ATTRI_ID_PVP_ADDITION), target.Get(Id::ATTRI_ID_PVP_ANTI), OfPvp);
    return std::clamp(lead + 1 + caster.Rate(Id::ATTRI_ID_EXTRA_PVP_ADDITION_RATE) -
                          target.Rate(Id::ATTRI_ID_EXTRA_PVP_ANTI_RATE),
                      0.5f, 2.0f);
  }

  float ElementFactor(int32_t property) const {
    constexpr float ToDouble = 200;  // so many points make the damage twice as high
    const auto element = std::ranges::find(Elements, property, &Element::property);
    // A property without a row in the table neither strengthens nor weakens the blow.
    if (element == std::end(Elements)) return 1;
    const auto lead = [this](Strength of) {
      // Widened so that the difference of two large values can't overflow.
      return int64_t{ToInt(caster.Get(of.casters))} - ToInt(target.Get(of.targets));
    };
    // Leads of 40 from the element itself and 20 from its group give 60 / 200 + 1 = 1.3.
    return static_cast<float>(lead(element->own) + lead(element->all)) / ToDouble + 1;
  }

  // The attack floats by so much to both sides.
  float SpreadFactor() const {
    const double spread = std::trunc(caster.Get(Id::ATTRI_ID_FLOAT_ATK));
    // An attribute of 500 draws from about 9500 to 10500, so a factor of about 0.95 to 1.05.
    const int32_t drawn = RandomUtils::GetRandomInt(ToInt(Whole - spread), ToInt(Whole + spread));
    return std::clamp(static_cast<float>(drawn) / Whole, 0.0f, 2.0f);
  }

  // Players do little to monsters far above them.
  float LevelFactor() const {
    constexpr int32_t Free = 5, Most = 20;
    const bool isMonster = target.creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_DUMMY;
    const int32_t above = target.Level() - caster.Level();
    if (!isMonster || !caster.creature.IsAvatar() || above <= Free) return 1;
    // Up to 5 levels above cost nothing. At 6 the factor is 14 / 20 = 0.7, at 19 it is 0.05, and
    // from 20 on it stays at 0.01, which also keeps it from reaching 0 or less.
    return above < Most ? static_cast<float>(Most - above) / Most : 0.01f;
  }

 private:
  // How far one attribute leads over the other: from -1 to 1, and the less the higher the levels are.
  float Lead(float ofFirst, float ofSecond, float LevelRow::*divisor) const {
    const auto scaled = [divisor](float value, const LevelRow& level) {
      // A divisor of 0 in the table makes the attribute count as 0 instead of dividing by it.
      return level.*divisor == 0 ? 0 : value / level.*divisor;
    };
    const float lead = scaled(ofFirst, *first) - scaled(ofSecond, *second);
    // Scaled values of 3 and 2 lead by 1, which becomes 1 / 2 = 0.5. A lead of 9 becomes 0.9, so
    // ever larger leads come near 1 without reaching past it.
    return lead / (std::abs(lead) + 1);
  }

  const Fighter caster, target;
  // Empty until `FindLevels` has succeeded, and `Lead` reads through both unchecked.
  config::RowPtr<LevelRow> first, second;
};

// Levels count from 1. With the factors 10000 and 12000, level 2 gets 12000, and level 3 gets
// `otherwise`.
float AtLevel(const std::vector<float>& factors, int32_t level, float otherwise) {
  return level >= 1 && level <= std::ssize(factors) ? factors[level - 1] : otherwise;
}
}  // namespace

SkillDamage SkillCalculate::CalculateDamage(const EntityCreature& caster, const EntityCreature& target,
                                            const SkillActionBase& action) {
  Strike strike(caster, target);
  // A miss ends here before the table is asked. Its empty result has no `Hit` bit, which tells it
  // from a hit of 0.
  if (!strike.Hits() || !strike.FindLevels()) return {};

  // Drawn once and kept, because the factor and the mode must agree on it.
  const bool isCritical = strike.IsCritical();
  const Kind& kind = action.row->dmg_type == PhysicalType ? Physical : Magical;
  const int32_t level = CombatLogicObjectPool::GetSkillData(action.skillID)->level;
  const float rate = AtLevel(*Effective<&SkillActionData::dmgRateLvlFactors>(action), level, Whole) / Whole;
  const float added = AtLevel(*Effective<&SkillActionData::dmgAddLvlFactors>(action), level, 0);

  // An attack of 700 at a rate of 1.2 with 60 added makes 900. A critical factor of 1.5, a defence
  // factor of 0.5 and a reduction of 2 turn that into 337.5 if the rest are 1.
  const float damage = (strike.Attack(kind) * rate + added) * (isCritical ? strike.CriticalFactor() : 1) *
                       strike.DefenceFactor(kind) / strike.Reduction() * strike.PvpFactor() *
                       strike.ElementFactor(action.row->dmg_property) * strike.SpreadFactor() *
                       strike.LevelFactor();
  // Rounded up, so that any damage above 0 takes at least one hit point: 337.5 becomes 338.
  return {.value = ToInt(std::ceil(damage)),
          .mode = DamageMode::Hit | (isCritical ? DamageMode::Critical : 0)};
}

#include "combat/damage/skill_calculate.h"

#include <map>

#include "combat/action/skill_action.h"
#include "engine/core/constants/battle_attri_config.h"
#include "foundation/system/random_utils.h"
#include "support/game_test.h"
#include "support/tables.h"
#include "world/entity/entity_player.h"

namespace combat {
namespace {
using Attributes = std::map<int32_t, float>;

struct Blow {
  const char* name;
  std::string damage;  // with a "!" if it is critical
  Attributes caster = {}, target = {};
  std::vector<double> draws = {0, 1};  // the blow hits, and isn't critical
};

// A blow of 1000 by somebody who always hits, at somebody without defence.
class DamageFormula : public test::GameTest, public battle_attri_config {
 protected:
  DamageFormula() {
    const auto level = [](int id, int critical = 0, int defence = 0, int pvp = 0) {
      return fmt::format(
          "<id>{}</id><levelpram2>{}</levelpram2><levelpram3>{}</levelpram3>"
          "<levelpram4>{}</levelpram4>",
          id, critical, defence, pvp);
    };
    test::SetRows("coefficient_level", {level(1, 1000, 1000, 1000), level(2, 500, 2000, 250), level(3),
                                        level(6), level(7), level(20), level(21)});
    test::AddRows("spell", {"<id>70</id>", "<id>71</id><sp_level>1</sp_level>",
                            "<id>72</id><sp_level>2</sp_level>", "<id>73</id><sp_level>3</sp_level>"});
    test::AddRows("spell_action", {"<id>77</id><dmg_type>1</dmg_type>"});
    action.Reset(std::make_shared<SkillActionData>(77));
    action.skillID = 70;
  }

  void Expect(const std::vector<Blow>& blows) {
    for (const Blow& blow : blows) {
      RandomUtils::Shared().Foretell(blow.draws);
      const size_t drawsBefore = RandomUtils::Shared().DrawsUsed();
      EXPECT_EQ(Strike(blow), blow.damage) << blow.name;
      EXPECT_EQ(RandomUtils::Shared().DrawsUsed() - drawsBefore, blow.draws.size()) << blow.name;
    }
  }

  std::string casterType = "Monster", targetType = "Monster";
  SkillAction action;

 private:
  std::string Strike(const Blow& blow) const {
    EntityCreature caster, target;
    caster.entityType = casterType;
    target.entityType = targetType;
    Give(caster, {{ATTRI_ID_LEVEL, 1}, {ATTRI_ID_HIT_RATE, 10000}, {ATTRI_ID_PHY_ATK_BASE, 1000}});
    Give(target, {{ATTRI_ID_LEVEL, 1}});
    Give(caster, blow.caster);
    Give(target, blow.target);
    const SkillDamage damage = SkillCalculate::CalculateDamage(caster, target, action);
    if (damage.mode == 0) return "miss";
    return fmt::format("{}{}", damage.value, damage.mode == 3 ? "!" : "");
  }
  static void Give(EntityCreature& creature, const Attributes& attributes) {
    for (const auto& [id, value] : attributes) creature.SetBattleAttribute(id, value);
  }
};

TEST_F(DamageFormula, WeighsAttackAgainstDefence) {
  Attributes attack = {{ATTRI_ID_PHY_ATK_RATE, 2000},
                       {ATTRI_ID_PHY_ATK_ADDED, 100},
                       {ATTRI_ID_EXTRA_PHY_ATK_RATE, 1000},
                       {ATTRI_ID_EXTRA_PHY_ATK_ADDED, 50}};
  const Attributes shields = {{ATTRI_ID_SHIELD_DEFENSE, 100}, {ATTRI_ID_MAG_RESISTANCE, 200}};
  Attributes penetration = {{ATTRI_ID_PHY_DEF_PENETRATION, 500},
                            {ATTRI_ID_EXTRA_PHY_DEF_PENETRATION_RATE, 2000}};
  // (1000 * 1.2 + 300) * 1.5 + 250 is 2500. Less 500 and by 1000 that is 2, which takes two thirds, and the
  // rates a tenth more.
  Attributes defence = {{ATTRI_ID_PHY_DEF_BASE, 1000},       {ATTRI_ID_PHY_DEF_RATE, 2000},
                        {ATTRI_ID_PHY_DEF_ADDED, 300},       {ATTRI_ID_EXTRA_PHY_DEF_RATE, 5000},
                        {ATTRI_ID_EXTRA_PHY_DEF_ADDED, 250}, {ATTRI_ID_EXTRA_PHY_DEF_REDUCE_RATE, 3000}};
  Expect({
      {"two thirds of 1160", "774", attack, {{ATTRI_ID_PHY_DEF_BASE, 500}}},
      {"a shield, which the rate strengthens", "1040", attack, shields},
      {"all of a defence", "234", penetration, defence},
      {"penetration of nothing", "1000", penetration},
      {"nothing comes through", "0", {}, {{ATTRI_ID_EXTRA_PHY_DEF_REDUCE_RATE, 12000}}},
  });

  attack = {{ATTRI_ID_MAG_ATK_BASE, 500},
            {ATTRI_ID_MAG_ATK_RATE, 2000},
            {ATTRI_ID_MAG_ATK_ADDED, 100},
            {ATTRI_ID_EXTRA_MAG_ATK_RATE, 1000},
            {ATTRI_ID_EXTRA_MAG_ATK_ADDED, 50}};
  penetration = {{ATTRI_ID_MAG_ATK_BASE, 500},
                 {ATTRI_ID_MAG_DEF_PENETRATION, 500},
                 {ATTRI_ID_EXTRA_MAG_DEF_PENETRATION_RATE, 2000}};
  defence = {{ATTRI_ID_MAG_DEF_BASE, 1000},       {ATTRI_ID_MAG_DEF_RATE, 2000},
             {ATTRI_ID_MAG_DEF_ADDED, 300},       {ATTRI_ID_EXTRA_MAG_DEF_RATE, 5000},
             {ATTRI_ID_EXTRA_MAG_DEF_ADDED, 250}, {ATTRI_ID_EXTRA_MAG_DEF_REDUCE_RATE, 3000}};
  action.row->dmg_type = 2;
  Expect({
      {"magic, with only the rate of what is added", "320", attack, shields},
      {"all of a defence against it", "117", penetration, defence},
  });
}

TEST_F(DamageFormula, HeedsTheLevels) {
  const std::vector<Blow> blows = {
      {"1 less a half",
       "667",
       {{ATTRI_ID_LEVEL, 2}, {ATTRI_ID_PHY_DEF_PENETRATION, 500}},
       {{ATTRI_ID_PHY_DEF_BASE, 2000}}},
  };
  Expect(blows);
  Expect({{"a level that doesn't count", "1000", {{ATTRI_ID_LEVEL, 3}}, {{ATTRI_ID_PHY_DEF_BASE, 2000}}}});
  EntityPlayer::Shared().isLibraMode = true;
  Expect({{"2 less a quarter", "364", blows[0].caster, blows[0].target}});

  Expect({{"no such level", "miss", {}, {{ATTRI_ID_LEVEL, 99}}, {0}}});
  EXPECT_THAT(TakeLog(), test::Lines("XMLManager.coefficient_level id error by 99"));
}

TEST_F(DamageFormula, DrawsHitThenCriticalThenSpread) {
  const Attributes halfHits = {{ATTRI_ID_HIT_RATE, 7000}}, dodges = {{ATTRI_ID_MISS_RATE, 2000}};
  // 3 less 2 is 1, which is a half, and the rates add a tenth.
  const Attributes lucky = {{ATTRI_ID_CRIT, 3000},
                            {ATTRI_ID_EXTRA_CRIT_RATE, 2000},
                            {ATTRI_ID_CRIT_ATK_RATE, 150},
                            {ATTRI_ID_CRIT_EXTRA_ATK_RATE, 5000}};
  const Attributes wary = {{ATTRI_ID_LEVEL, 2},
                           {ATTRI_ID_ANTI_CRIT, 1000},
                           {ATTRI_ID_EXTRA_ANTI_CRIT_RATE, 1000},
                           {ATTRI_ID_ANTI_CRIT_EXTRA_ATK_RATE, 2500}};
  const auto always = [](float rate) {
    return Attributes{{ATTRI_ID_EXTRA_CRIT_RATE, 10000}, {ATTRI_ID_CRIT_ATK_RATE, rate}};
  };
  Expect({
      {"half of them hit", "1000", halfHits, dodges, {0.49, 1}},
      {"and no more", "miss", halfHits, dodges, {0.51}},
      {"always", "1000", {}, {}, {1, 1}},
      {"never", "miss", {}, {{ATTRI_ID_MISS_RATE, 10000}}, {}},

      {"six of ten are critical", "1750!", lucky, wary, {0, 0.59}},
      {"and no more", "1000", lucky, wary, {0, 0.61}},
      {"the most", "2500!", always(400)},
      {"the least", "1000!", always(50)},

      {"down to 0.7", "700", {{ATTRI_ID_FLOAT_ATK, 3000.9f}}, {}, {0, 1, 0}},
      {"up to 1.3", "1300", {{ATTRI_ID_FLOAT_ATK, 3000.9f}}, {}, {0, 1, 1}},
      {"not below 0", "0", {{ATTRI_ID_FLOAT_ATK, 1e30f}}, {}, {0, 1, 0}},
      {"up to 2", "2000", {{ATTRI_ID_FLOAT_ATK, 1e30f}}, {}, {0, 1, 1}},
  });
}

TEST_F(DamageFormula, KnowsWhoFightsWhom) {
  const Attributes strong = {{ATTRI_ID_PVP_ADDITION, 2000}, {ATTRI_ID_EXTRA_PVP_ADDITION_RATE, 2500}};
  const Attributes tough = {
      {ATTRI_ID_LEVEL, 2}, {ATTRI_ID_PVP_ANTI, 250}, {ATTRI_ID_EXTRA_PVP_ANTI_RATE, 1250}};
  const auto above = [](float levels) { return Attributes{{ATTRI_ID_LEVEL, 1 + levels}}; };
  casterType = "PlayerAvatar";
  Expect({{"a monster", "1000", strong, tough}});
  targetType = "Avatar";
  Expect({
      {"another player", "1625", strong, tough},
      {"at a level that doesn't count", "1000", {{ATTRI_ID_LEVEL, 3}, {ATTRI_ID_PVP_ADDITION, 2000}}},
      {"the most", "2000", {{ATTRI_ID_EXTRA_PVP_ADDITION_RATE, 20000}}},
      {"the least", "500", {}, {{ATTRI_ID_EXTRA_PVP_ANTI_RATE, 20000}}},
  });
  targetType = "Dummy";
  Expect({
      {"a little above him", "1000", {}, above(5)},
      {"above him", "700", {}, above(6)},
      {"far above him", "50", {}, above(19)},
      {"out of reach", "10", {}, above(20)},
  });
  casterType = "Pet";
  Expect({{"whom no player fights", "1000", {}, above(20)}});
}

TEST_F(DamageFormula, HeedsTheElement) {
  Attributes caster, target;
  for (int32_t id = ATTRI_ID_SLASHING_PROPERTY; id <= ATTRI_ID_ALL_MAG_PROPERTY_DEFENSE; ++id) {
    caster[id] = 2 * static_cast<float>(id);
    target[id] = static_cast<float>(id) + 0.9f;
  }
  const std::pair<int32_t, const char*> elements[] = {{0, "1000"},  {11, "1600"}, {12, "1610"}, {13, "1620"},
                                                      {21, "1690"}, {22, "1700"}, {23, "1710"}, {24, "1720"}};
  for (const auto& [property, damage] : elements) {
    action.row->dmg_property = property;
    Expect({{"an element", damage, caster, target}});
  }
}

TEST_F(DamageFormula, HeedsTheSkillsLevel) {
  action.row->dmgRateLvlFactors = {15000, 20000};
  action.row->dmgAddLvlFactors = {100};
  const std::pair<int32_t, const char*> skills[] = {{70, "1000"}, {71, "1600"}, {72, "2000"}, {73, "1000"}};
  for (const auto& [skill, damage] : skills) {
    action.skillID = skill;
    Expect({{"a skill", damage}});
  }
}

TEST_F(DamageFormula, GivesWholeHitPoints) {
  Expect({
      {"a weaker blow", "800", {}, {{ATTRI_ID_DAMAGE_REDUCE, 2500}}},
      {"one that grows without end", "10000000", {}, {{ATTRI_ID_DAMAGE_REDUCE, -10000}}},
      {"rounded up", "13", {{ATTRI_ID_PHY_ATK_BASE, 12.1f}}},
      {"below 0, too", "-3", {{ATTRI_ID_PHY_ATK_BASE, -3.5f}}},
      {"more than fits", "2147483647", {{ATTRI_ID_PHY_ATK_BASE, 1e30f}}},
  });
}
}  // namespace
}  // namespace combat

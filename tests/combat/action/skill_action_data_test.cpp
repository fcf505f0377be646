/*
 * Checks how a row of the spell_action table fills a SkillActionData, the plain members in one
 * test and the events in the other.
 */
#include "combat/action/skill_action_data.h"

#include "combat/data/columns_test.h"
#include "support/game_test.h"

namespace combat {
namespace {
using SkillActionRows = test::GameTest;

TEST_F(SkillActionRows, GiveEachMemberItsColumn) {
  using Data = SkillActionData;
  // The members are pointers in the template arguments, so one that is renamed fails to compile,
  // while the columns are strings that the compiler can't check. The target_type in the second
  // list is a different column from target_type2, by which the rows of other tests choose whom
  // they strike.
  ExpectColumns<Data, &Data::actionID, &Data::originAdjust, &Data::adjustType, &Data::targetFilterArgs,
                &Data::targetFilterOrders, &Data::adjustActionSet, &Data::faceAdjust, &Data::selfMovType,
                &Data::selfMovArg, &Data::addBuffSelf, &Data::delBuffSelf, &Data::fireDelayTime,
                &Data::regionJudgeTime, &Data::originType, &Data::attackRegionType, &Data::attackRegionArg,
                &Data::targetType, &Data::targetMaxCount, &Data::dmgSpecialType, &Data::dmgSpecialArg,
                &Data::dmg_type, &Data::dmg_property, &Data::dmgRateLvlFactors, &Data::dmgAddLvlFactors,
                &Data::dmgRateTargetTypeFactors, &Data::endureDmgLvlFactors, &Data::addBuffTarget,
                &Data::delBuffTarget, &Data::superArmorDestroyLevel, &Data::targetSuperArmorBehitBuff,
                &Data::targetBehitBuff, &Data::targetMovPreBuff, &Data::targetMovType, &Data::targetMovArg,
                &Data::spawnType, &Data::fireAction, &Data::earlyWarningType, &Data::noJudgeSpellId,
                &Data::needRecord>(
      "spell_action", {"sound_events", "adjust_priority", "effect_events", "target_type", "hit_effect_type",
                       "hit_effect_arg", "action_type", "be_hit_stiff_time", "grab_type", "grab_arg"});
}

TEST_F(SkillActionRows, HaveTheirEventsBeforeTheirSounds) {
  // The list above names effect_events among the columns and has no member for it, so this check
  // covers it.
  ExpectEvents<SkillActionData>("spell_action", "effect_events");
}
}  // namespace
}  // namespace combat

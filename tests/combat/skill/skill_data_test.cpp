#include "combat/skill/skill_data.h"

#include "combat/data/columns_test.h"
#include "support/game_test.h"

namespace combat {
namespace {
using SkillRows = test::GameTest;

TEST_F(SkillRows, GiveEachMemberItsColumn) {
  using Data = SkillData;
  ExpectColumns<Data, &Data::skillID, &Data::targetFilterArgs, &Data::targetFilterOrders, &Data::adjustType,
                &Data::originAdjust, &Data::needRecord, &Data::adjustSPGroup, &Data::adjustSpell,
                &Data::spellZone, &Data::iconId, &Data::group, &Data::level, &Data::pos, &Data::showPirority,
                &Data::showType, &Data::is_stick_change, &Data::stick_change_list, &Data::cd, &Data::useTimes,
                &Data::energyCostType, &Data::energyCost, &Data::addBuffsOnCast, &Data::delBuffsOnBreak,
                &Data::specialSearchType, &Data::specialSearchArg, &Data::searchType, &Data::isStorageRequire,
                &Data::aiRange, &Data::searchRegionType, &Data::searchRegionArg, &Data::searchTargetType,
                &Data::accordingStick, &Data::searchTargetRepeat, &Data::faceLockMode, &Data::faceAlways,
                &Data::faceTgt, &Data::skillActions, &Data::skillActionActiveTimes, &Data::skillActionProbs,
                &Data::actionCutTime>(
      "spell", {"sound_events", "adjust_priority", "spell_type", "name", "desc", "vocation", "stick_direct",
                "add_buffs_on_charge", "is_singing_require", "search_tgt_type", "events", "following_spell",
                "perview", "remaining_time", "can_attack_range"});
}

TEST_F(SkillRows, HaveTheirEventsBeforeTheirSounds) { ExpectEvents<SkillData>("spell", "events"); }
}  // namespace
}  // namespace combat

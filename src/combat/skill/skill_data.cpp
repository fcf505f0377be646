#include "combat/skill/skill_data.h"

#include "combat/data/record_reader.h"
#include "combat/target/target_filter.h"
#include "config/tables/xml_manager.h"
#include "foundation/log/logger_helper.h"

namespace {
using Row = GameData::spell;
using Data = SkillData;
using combat::Read;

constexpr combat::Reader<Data, Row> Readers[] = {
    Read<&Data::skillID, &Row::__id>,
    Read<&Data::group, &Row::__group>,
    Read<&Data::level, &Row::__sp_level>,
    Read<&Data::iconId, &Row::__icon>,
    Read<&Data::aiRange, &Row::__ai_range>,
    Read<&Data::needRecord, &Row::__need_record>,
    Read<&Data::pos, &Row::__pos>,
    Read<&Data::showType, &Row::__show_type>,
    Read<&Data::showPirority, &Row::__show_priority>,
    Read<&Data::is_stick_change, &Row::__is_stick_change>,
    Read<&Data::stick_change_list, &Row::__stick_change_list>,
    Read<&Data::cd, &Row::__cd>,
    Read<&Data::useTimes, &Row::__use_times>,
    Read<&Data::energyCostType, &Row::__energy_cost_type>,
    Read<&Data::energyCost, &Row::__cost>,
    Read<&Data::spellZone, &Row::__spell_zone>,
    Read<&Data::searchType, &Row::__search_type>,
    Read<&Data::searchRegionType, &Row::__search_region_type>,
    Read<&Data::searchRegionArg, &Row::__search_region_arg>,
    Read<&Data::originAdjust, &Row::__origin_adjust>,
    Read<&Data::searchTargetType, &Row::__search_tgt_type2>,
    Read<&Data::targetFilterOrders, &Row::__target_filter_orders>,
    Read<&Data::targetFilterArgs, &Row::__target_filter_args>,
    Read<&Data::searchTargetRepeat, &Row::__search_tgt_repeat>,
    Read<&Data::specialSearchType, &Row::__special_search_type>,
    Read<&Data::specialSearchArg, &Row::__special_search_arg>,
    Read<&Data::accordingStick, &Row::__according_stick>,
    Read<&Data::faceLockMode, &Row::__face_lock_mode>,
    Read<&Data::faceAlways, &Row::__face_always>,
    Read<&Data::faceTgt, &Row::__face_tgt>,
    Read<&Data::actionCutTime, &Row::__action_cut_time>,
    Read<&Data::isStorageRequire, &Row::__is_storage_require>,
    Read<&Data::skillActions, &Row::__actions>,
    Read<&Data::skillActionProbs, &Row::__action_probs>,
    Read<&Data::skillActionActiveTimes, &Row::__action_active_time>,
    Read<&Data::addBuffsOnCast, &Row::__add_buffs_on_cast>,
    Read<&Data::delBuffsOnBreak, &Row::__del_buffs_on_break>,
    Read<&Data::skillEvents, &Row::__events>,
    Read<&Data::skillEvents, &Row::__sound_events>,
    Read<&Data::adjustSPGroup, &Row::__adjust_sp_group>,
    Read<&Data::adjustSpell, &Row::__adjust_spell>,
    Read<&Data::adjustType, &Row::__adjust_type>,
};
}  // namespace

SkillData::SkillData(int32_t skillID) {
  const auto row = XMLManager::spell()[skillID];
  if (row) {
    combat::ReadRow(Readers, *this, *row, "skill", skillID);
    if (adjustType == 0) TargetFilter::CheckRules("skill", skillID, targetFilterOrders, targetFilterArgs);
  } else {
    LoggerHelper::Error("SkillData Key Error:{0}", skillID);
  }
}

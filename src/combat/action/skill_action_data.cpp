#include "combat/action/skill_action_data.h"

#include "combat/data/record_reader.h"
#include "combat/target/target_filter.h"
#include "config/tables/xml_manager.h"
#include "foundation/log/logger_helper.h"

namespace {
using Row = GameData::spell_action;
using Data = SkillActionData;
using combat::Read;

constexpr combat::Reader<Data, Row> Readers[] = {
    Read<&Data::actionID, &Row::__id>,
    Read<&Data::skillEvents, &Row::__effect_events>,
    Read<&Data::skillEvents, &Row::__sound_events>,
    Read<&Data::noJudgeSpellId, &Row::__no_judge_spell_id>,
    Read<&Data::needRecord, &Row::__need_record>,
    Read<&Data::faceAdjust, &Row::__face_adjust>,
    Read<&Data::originType, &Row::__origin_type>,
    Read<&Data::originAdjust, &Row::__origin_adjust>,
    Read<&Data::attackRegionType, &Row::__attack_region_type>,
    Read<&Data::attackRegionArg, &Row::__attack_region_arg>,
    Read<&Data::regionJudgeTime, &Row::__region_judge_time>,
    Read<&Data::fireDelayTime, &Row::__fire_delay_time>,
    Read<&Data::earlyWarningType, &Row::__early_warning_type>,
    Read<&Data::targetType, &Row::__target_type2>,
    Read<&Data::targetFilterOrders, &Row::__target_filter_orders>,
    Read<&Data::targetFilterArgs, &Row::__target_filter_args>,
    Read<&Data::targetMaxCount, &Row::__target_max_count>,
    Read<&Data::dmg_type, &Row::__dmg_type>,
    Read<&Data::dmg_property, &Row::__dmg_property>,
    Read<&Data::dmgRateLvlFactors, &Row::__dmg_rate_lvl_factors>,
    Read<&Data::dmgAddLvlFactors, &Row::__dmg_add_lvl_factors>,
    Read<&Data::dmgRateTargetTypeFactors, &Row::__dmg_rate_target_type>,
    Read<&Data::dmgSpecialType, &Row::__dmg_special_type>,
    Read<&Data::dmgSpecialArg, &Row::__dmg_special_arg>,
    Read<&Data::endureDmgLvlFactors, &Row::__endure_dmg_lvl_factors>,
    Read<&Data::selfMovType, &Row::__self_mov_type>,
    Read<&Data::selfMovArg, &Row::__self_mov_arg>,
    Read<&Data::targetMovType, &Row::__target_mov_type>,
    Read<&Data::targetMovArg, &Row::__target_mov_arg>,
    Read<&Data::targetMovPreBuff, &Row::__target_mov_pre_buff>,
    Read<&Data::addBuffSelf, &Row::__add_buff_self>,
    Read<&Data::delBuffSelf, &Row::__del_buff_self>,
    Read<&Data::addBuffTarget, &Row::__add_buff_target>,
    Read<&Data::delBuffTarget, &Row::__del_buff_target>,
    Read<&Data::superArmorDestroyLevel, &Row::__super_armor_destroy_level>,
    Read<&Data::targetBehitBuff, &Row::__target_behit_buff>,
    Read<&Data::targetSuperArmorBehitBuff, &Row::__target_super_armor_behit_buff>,
    Read<&Data::fireAction, &Row::__fire_action>,
    Read<&Data::spawnType, &Row::__spawn_type>,
    Read<&Data::adjustActionSet, &Row::__adjust_action>,
    Read<&Data::adjustType, &Row::__adjust_type>,
};
}  // namespace

SkillActionData::SkillActionData(int32_t actionID) {
  const auto row = XMLManager::spell_action()[actionID];
  if (row) {
    combat::ReadRow(Readers, *this, *row, "skill action", actionID);
    if (adjustType == 0)
      TargetFilter::CheckRules("skill action", actionID, targetFilterOrders, targetFilterArgs);
  } else {
    LoggerHelper::Error("SkillActionData Key Error:{0}", actionID);
  }
}

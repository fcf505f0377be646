/*
 * Loads a buff from its table row and prepares the rules by which it creates further buffs. A
 * constant list of readers pairs fields with columns, and the constructor runs it over the row.
 * Then it joins parallel lists, as they stand in the table, into maps keyed by the condition, so
 * the lists have to be read before the maps are made.
 */
#include "combat/buff/buffer_data.h"

#include <algorithm>

#include "combat/data/record_reader.h"
#include "config/tables/xml_manager.h"
#include "platform/core/error.h"

namespace {
using Row = GameData::buff;
using Data = BufferData;
using combat::Read;

// A field without a reader keeps its default. `buffID` and the two maps have none, because the
// constructor sets them itself.
constexpr combat::Reader<Data, Row> Readers[] = {
    Read<&Data::totalTime, &Row::__total_time>,
    Read<&Data::delayTime, &Row::__delay_time>,
    Read<&Data::showInClient, &Row::__show>,
    Read<&Data::showPriority, &Row::__show_priority>,
    Read<&Data::removeMode, &Row::__remove_mode>,
    Read<&Data::replaceType, &Row::__replace_type>,
    Read<&Data::group, &Row::__group>,
    Read<&Data::groupLevel, &Row::__group_level>,
    Read<&Data::special_hitfx_id, &Row::__special_hitfx_id>,
    Read<&Data::clientUIShow, &Row::__client_show>,
    Read<&Data::needRecord, &Row::__need_record>,
    Read<&Data::show_word, &Row::__show_word>,
    Read<&Data::excludeBuffsGroup, &Row::__exclude_buffs_group>,
    Read<&Data::excludeBuffs, &Row::__exclude_buffs>,
    Read<&Data::replaceBuffsGroup, &Row::__replace_buffs_group>,
    Read<&Data::replaceBuffs, &Row::__replace_buffs>,
    Read<&Data::conditionBuffs, &Row::__condition_buffs>,
    Read<&Data::createBuffs, &Row::__create_buffs>,
    Read<&Data::createRemoveModes, &Row::__create_remove_modes>,
    Read<&Data::createTimeModes, &Row::__create_time_modes>,
    Read<&Data::conditionBuffsGroup, &Row::__condition_buffs_group>,
    Read<&Data::createBuffsGroup, &Row::__create_buffs_group>,
    Read<&Data::createRemoveModesGroup, &Row::__create_remove_modes_group>,
    Read<&Data::createTimeModesGroup, &Row::__create_time_modes_group>,
    Read<&Data::startEffect, &Row::__start_effect>,
    Read<&Data::endEffect, &Row::__end_effect>,
    Read<&Data::updateEffect, &Row::__update_effect>,
    Read<&Data::timeEffect, &Row::__time_effect>,
    Read<&Data::eventCondition1, &Row::__event_condition_1>,
    Read<&Data::eventEffect1, &Row::__event_effect_1>,
    Read<&Data::eventCondition2, &Row::__event_condition_2>,
    Read<&Data::eventEffect2, &Row::__event_effect_2>,
    Read<&Data::eventCondition3, &Row::__event_condition_3>,
    Read<&Data::eventEffect3, &Row::__event_effect_3>,
    Read<&Data::skillEvents, &Row::__effect_events>,
    Read<&Data::buffVisualFXs, &Row::__fx>,
};

// A list that is too short goes on with its last entry.
int32_t EntryOr(const Data::Ids& list, size_t place, int32_t fallback) {
  // The test for an empty list has to come first, since `size() - 1` would wrap around at 0. From
  // {7, 9}, place 5 gives 9.
  return list.empty() ? fallback : list[std::min(place, list.size() - 1)];
}

// Conditions {10, 20, 30} with created buffs {5, 6} and no modes give 10 to 5, 20 to 6 and 30 to
// 6, each with the usual modes.
Data::CreateRules MakeRules(const Data::Ids& conditions, const Data::Ids& created,
                            const Data::Ids& removeModes, const Data::Ids& timeModes) {
  Data::CreateRules rules;
  // Conditions alone make no rule. Otherwise each would create a buff with the id 0.
  if (created.empty()) return rules;
  const BufferCreateData usual;
  // The conditions set the number of rules, so surplus entries in the other lists are ignored.
  for (size_t i = 0; i < conditions.size(); ++i) {
    rules.Set(conditions[i], {.bufferID = EntryOr(created, i, 0),
                              .createRemoveMode = EntryOr(removeModes, i, usual.createRemoveMode),
                              .createTimeMode = EntryOr(timeModes, i, usual.createTimeMode)});
  }
  return rules;
}
}  // namespace

BufferData::BufferData(int32_t bufferID) : buffID(bufferID) {
  const auto row = XMLManager::buff()[bufferID];
  // This has to precede `ReadRow`, which gets the row dereferenced.
  if (!row) throw platform::Error("BufferData Key Error:{}", bufferID);
  combat::ReadRow(Readers, *this, *row, "buff", bufferID);
  conditionBuffsMap = MakeRules(conditionBuffs, createBuffs, createRemoveModes, createTimeModes);
  conditionBuffsGroupMap =
      MakeRules(conditionBuffsGroup, createBuffsGroup, createRemoveModesGroup, createTimeModesGroup);
}

#include "combat/buff/buffer_data.h"

#include <algorithm>

#include "config/tables/xml_manager.h"
#include "platform/core/error.h"

namespace {
using Row = GameData::buff;
using Data = BufferData;
using Cell = CombatDataTools::Cell;

int32_t Number(int32_t cell) { return cell; }
bool IsOne(int32_t cell) { return cell == 1; }
BuffRemoveMode RemoveMode(int32_t cell) { return BuffRemoveMode{cell}; }
Data::Ids Ids(const Cell& cell) { return CombatDataTools::ParseListInt(cell); }
constexpr auto Effects = &CombatDataTools::ParseBufferEffect;
constexpr auto TimeEffects = &CombatDataTools::ParseBufferTimeEffect;
constexpr auto Events = &CombatDataTools::ParseSkillEvents;

template <auto Member, auto Column, auto Parse> void Read(Data& data, const Row& row) {
  data.*Member = Parse(row.*Column);
}

constexpr void (*Readers[])(Data&, const Row&) = {
    Read<&Data::totalTime, &Row::__total_time, Number>,
    Read<&Data::delayTime, &Row::__delay_time, Number>,
    Read<&Data::showInClient, &Row::__show, IsOne>,
    Read<&Data::showPriority, &Row::__show_priority, Number>,
    Read<&Data::removeMode, &Row::__remove_mode, RemoveMode>,
    Read<&Data::replaceType, &Row::__replace_type, Number>,
    Read<&Data::group, &Row::__group, Number>,
    Read<&Data::groupLevel, &Row::__group_level, Number>,
    Read<&Data::special_hitfx_id, &Row::__special_hitfx_id, Number>,
    Read<&Data::clientUIShow, &Row::__client_show, IsOne>,
    Read<&Data::needRecord, &Row::__need_record, IsOne>,
    Read<&Data::show_word, &Row::__show_word, Number>,
    Read<&Data::excludeBuffsGroup, &Row::__exclude_buffs_group, Ids>,
    Read<&Data::excludeBuffs, &Row::__exclude_buffs, Ids>,
    Read<&Data::replaceBuffsGroup, &Row::__replace_buffs_group, Ids>,
    Read<&Data::replaceBuffs, &Row::__replace_buffs, Ids>,
    Read<&Data::conditionBuffs, &Row::__condition_buffs, Ids>,
    Read<&Data::createBuffs, &Row::__create_buffs, Ids>,
    Read<&Data::createRemoveModes, &Row::__create_remove_modes, Ids>,
    Read<&Data::createTimeModes, &Row::__create_time_modes, Ids>,
    Read<&Data::conditionBuffsGroup, &Row::__condition_buffs_group, Ids>,
    Read<&Data::createBuffsGroup, &Row::__create_buffs_group, Ids>,
    Read<&Data::createRemoveModesGroup, &Row::__create_remove_modes_group, Ids>,
    Read<&Data::createTimeModesGroup, &Row::__create_time_modes_group, Ids>,
    Read<&Data::startEffect, &Row::__start_effect, Effects>,
    Read<&Data::endEffect, &Row::__end_effect, Effects>,
    Read<&Data::updateEffect, &Row::__update_effect, Effects>,
    Read<&Data::timeEffect, &Row::__time_effect, TimeEffects>,
    Read<&Data::eventCondition1, &Row::__event_condition_1, Number>,
    Read<&Data::eventEffect1, &Row::__event_effect_1, Effects>,
    Read<&Data::eventCondition2, &Row::__event_condition_2, Number>,
    Read<&Data::eventEffect2, &Row::__event_effect_2, Effects>,
    Read<&Data::eventCondition3, &Row::__event_condition_3, Number>,
    Read<&Data::eventEffect3, &Row::__event_effect_3, Effects>,
    Read<&Data::skillEvents, &Row::__effect_events, Events>,
    Read<&Data::buffVisualFXs, &Row::__fx, Ids>,
};

// A list that is too short goes on with its last entry.
int32_t EntryOr(const Data::Ids& list, size_t place, int32_t fallback) {
  return list.empty() ? fallback : list[std::min(place, list.size() - 1)];
}

Data::CreateRules MakeRules(const Data::Ids& conditions, const Data::Ids& created,
                            const Data::Ids& removeModes, const Data::Ids& timeModes) {
  Data::CreateRules rules;
  if (created.empty()) return rules;
  const BufferCreateData usual;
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
  if (!row) throw platform::Error("BufferData Key Error:{}", bufferID);
  try {
    for (const auto read : Readers) read(*this, *row);
  } catch (const std::exception& error) {
    throw platform::Error("buff {}: {}", bufferID, error.what());
  }
  conditionBuffsMap = MakeRules(conditionBuffs, createBuffs, createRemoveModes, createTimeModes);
  conditionBuffsGroupMap =
      MakeRules(conditionBuffsGroup, createBuffsGroup, createRemoveModesGroup, createTimeModesGroup);
}

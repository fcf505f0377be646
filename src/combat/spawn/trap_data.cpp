#include "combat/spawn/trap_data.h"

#include "combat/data/record_reader.h"
#include "config/tables/xml_manager.h"
#include "platform/core/error.h"

TrapData::TrapData(int32_t trapID) {
  using Row = GameData::trap;
  using Data = TrapData;
  using combat::Read;
  static constexpr combat::Reader<Data, Row> Readers[] = {
      Read<&Data::id, &Row::__id>,
      Read<&Data::modelId, &Row::__model_id>,
      Read<&Data::range, &Row::__range>,
      Read<&Data::height, &Row::__height>,
      Read<&Data::startTime, &Row::__start_time>,
      Read<&Data::duration, &Row::__duration>,
      Read<&Data::triggerSelfDict, &Row::__trigger_self>,
      Read<&Data::triggerTargetDict, &Row::__trigger_target>,
      Read<&Data::targetTypeList, &Row::__target_type>,
      Read<&Data::delType, &Row::__del_type>,
      Read<&Data::spells, &Row::__spells>,
      Read<&Data::delayTime, &Row::__del_delay_time>,
      Read<&Data::delEntityDelayTime, &Row::__del_entity_delay_time>,
      Read<&Data::addBuffDict, &Row::__add_buff>,
      Read<&Data::delBuffDict, &Row::__del_buff>,
  };
  const auto row = XMLManager::trap()[trapID];
  if (!row) throw platform::Error("TrapData Key Error:{}", trapID);
  combat::ReadRow(Readers, *this, *row, "trap", trapID);
}

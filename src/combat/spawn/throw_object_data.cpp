#include "combat/spawn/throw_object_data.h"

#include "combat/data/record_reader.h"
#include "config/tables/xml_manager.h"
#include "platform/core/error.h"

ThrowObjectData::ThrowObjectData(int32_t throwObjectID) {
  using Row = GameData::throw_object;
  using Data = ThrowObjectData;
  using combat::Read;
  static constexpr combat::Reader<Data, Row> Readers[] = {
      Read<&Data::id, &Row::__id>,
      Read<&Data::speed, &Row::__speed>,
      Read<&Data::modelId, &Row::__model_id>,
      Read<&Data::totalTime, &Row::__total_time>,
      Read<&Data::timeEffect, &Row::__time_effect>,
      Read<&Data::touchCondition, &Row::__touch_condition>,
      Read<&Data::touchEffect, &Row::__touch_effect>,
      Read<&Data::delType, &Row::__del_type>,
      Read<&Data::spells, &Row::__spells>,
      Read<&Data::delay_time, &Row::__delay_time>,
  };
  const auto row = XMLManager::throw_object()[throwObjectID];
  if (!row) throw platform::Error("ThrowObjectData Key Error:{}", throwObjectID);
  combat::ReadRow(Readers, *this, *row, "thrown object", throwObjectID);
}

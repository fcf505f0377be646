#include "act/system/act_system_data.h"

void ACTSystemData::InitBySerializableData(ACTSerializableData data) {
  isInitedBySerializableData = true;
  ActorList.SetDict(std::move(data.ActorsDict));
  SkillList.SetDict(std::move(data.SkillsDict));
  VisualFXList.SetDict(std::move(data.VisualFXsDict));
  EquipmentList.SetDict(std::move(data.EquipmentDict));
  EquipmentFXList.SetDict(std::move(data.EquipmentFXDict));
}

void ACTSystemData::ReInit() {
  if (isInitedBySerializableData) return;
  SkillList.ReInitDict();
  ActorList.ReInitDict();
  VisualFXList.ReInitDict();
  EquipmentList.ReInitDict();
  EquipmentFXList.ReInitDict();
}

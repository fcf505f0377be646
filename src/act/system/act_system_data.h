#pragma once

#include "act/system/record_list.h"

// The records of the action system: those that the game has read, or those that an author has saved with a
// preview.
class ACTSystemData {
 public:
  // Takes over the records that the game has read.
  void InitBySerializableData(ACTSerializableData data);
  // Fills the maps from the authored lists, unless the game has read its records.
  void ReInit();

  ACTDataActorList ActorList;
  ACTDataSkillList SkillList;
  ACTDataVisualFXList VisualFXList;
  ACTDataEquipmentList EquipmentList;
  ACTDataEquipmentFXList EquipmentFXList;

 private:
  bool isInitedBySerializableData = false;
};

// The settings of the action system, which has none.
struct ACTSystemCustomSetting {};

#pragma once

#include "act/system/record_list.h"

// The records of the action system: either those that the game has read, or those of an authored asset.
class ACTSystemData {
 public:
  // Takes the maps over.
  void InitBySerializableData(ACTSerializableData data);
  // Fills the maps from the authored lists. What the game has read stays as it is.
  void ReInit();

  ACTDataActorList ActorList;
  ACTDataSkillList SkillList;
  ACTDataVisualFXList VisualFXList;
  ACTDataEquipmentList EquipmentList;
  ACTDataEquipmentFXList EquipmentFXList;

 private:
  bool isInitedBySerializableData = false;
};

// The settings of the action system. There are none so far.
struct ACTSystemCustomSetting {};

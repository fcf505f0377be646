#pragma once

#include <cstdint>
#include <memory>

#include "proto/actdata/serializable_data.h"

// Looks up the records of the action system by id. A missing one is null. The system must have started.
struct ACTRunTimeData {
  static std::shared_ptr<const ACTDataActor> GetActorData(int32_t id);
  static std::shared_ptr<ACTDataSkill> GetSkillData(int32_t id);
  static std::shared_ptr<const ACTDataEquipment> GetEquipmentData(int32_t id);
  // A missing record is logged, but for the id 0, which means no effect.
  static std::shared_ptr<const ACTDataVisualFX> GetVisualFXData(int32_t id);
  // A missing skill or event is logged.
  static std::shared_ptr<ACTEventBase> GetEventBySkillIDAndEventIdx(int32_t skillID, int32_t eventIdx);
};

#include "act/system/act_runtime_data.h"

#include <fmt/format.h>

#include "act/system/act_logger.h"
#include "act/system/act_system_driver.h"

namespace {
template <class Record> std::shared_ptr<Record> Find(RecordList<Record> ACTSystemData::*list, int32_t id) {
  return (ACTSystemDriver::GetInstance()->SystemData.*list).Get(id);
}
}  // namespace

std::shared_ptr<const ACTDataActor> ACTRunTimeData::GetActorData(int32_t id) {
  return Find(&ACTSystemData::ActorList, id);
}

std::shared_ptr<ACTDataSkill> ACTRunTimeData::GetSkillData(int32_t id) {
  return Find(&ACTSystemData::SkillList, id);
}

std::shared_ptr<const ACTDataEquipment> ACTRunTimeData::GetEquipmentData(int32_t id) {
  return Find(&ACTSystemData::EquipmentList, id);
}

std::shared_ptr<const ACTDataVisualFX> ACTRunTimeData::GetVisualFXData(int32_t id) {
  const std::shared_ptr<const ACTDataVisualFX> data = Find(&ACTSystemData::VisualFXList, id);
  if (!data && id != 0)
    ACTLogger::Error(
        fmt::format("(特效配置不存在) : VisualFXid ={} 可能原因：ACTVisualFXEditor编辑器中没有配置 "
                    "或 没有打包上传ACTDataVisualFX.pbuf文件",
                    id));
  return data;
}

std::shared_ptr<ACTEventBase> ACTRunTimeData::GetEventBySkillIDAndEventIdx(int32_t skillID,
                                                                           int32_t eventIdx) {
  const std::shared_ptr<ACTDataSkill> skill = GetSkillData(skillID);
  if (!skill) ACTLogger::Error(fmt::format("(对应的技能事件ID不存在): skillID={}", skillID));
  const std::shared_ptr<ACTEventBase> event = skill ? skill->GetEventByIndex(eventIdx) : nullptr;
  if (!event)
    ACTLogger::Error(
        fmt::format("(对应的技能事件ID不存在): skillEventID={}:eventIdx={} "
                    "可能原因：ACTSkillEditor编辑器中没有配置 或 没有打包上传ACTDataSkill.pbuf文件",
                    skillID, eventIdx));
  return event;
}

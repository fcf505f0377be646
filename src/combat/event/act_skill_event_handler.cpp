#include "combat/event/act_skill_event_handler.h"

#include "act/system/act_runtime_data.h"
#include "foundation/log/logger_helper.h"
#include "proto/actdata/event_base.h"

float ACTSkillEventHandler::GetEventDelay(int32_t mainID, int32_t eventIdx) {
  if (const auto event = ACTRunTimeData::GetEventBySkillIDAndEventIdx(mainID, eventIdx)) return event->Delay;
  LoggerHelper::Error("GetEventDelay Error:{0}:{1}", mainID, eventIdx);
  return 0;
}

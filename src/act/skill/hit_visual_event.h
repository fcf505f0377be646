#pragma once

#include <memory>

#include "act/system/act_runtime_data.h"
#include "proto/actdata/event_base.h"

// Gives the event that `source` names for its hit, out of the same skill. Null if `source` names none, or an
// event of another class.
template <class Event, class Source> std::shared_ptr<const Event> FindHitVisualEvent(const Source& source) {
  if (source.HitVisualEvent < 1) return nullptr;
  const std::shared_ptr<const ACTEventBase> event =
      ACTRunTimeData::GetEventBySkillIDAndEventIdx(source.SkillID, source.HitVisualEvent);
  return event ? event->As<Event>() : nullptr;
}

#pragma once

#include <memory>

#include "act/system/act_runtime_data.h"
#include "proto/actdata/event_base.h"

// The event of the same skill that `source` names for when it hits. Null if it names none, or one of another
// class.
template <class Event, class Source> std::shared_ptr<const Event> FindHitVisualEvent(const Source& source) {
  if (source.HitVisualEvent < 1) return nullptr;
  const std::shared_ptr<const ACTEventBase> event =
      ACTRunTimeData::GetEventBySkillIDAndEventIdx(source.SkillID, source.HitVisualEvent);
  return event ? event->As<Event>() : nullptr;
}

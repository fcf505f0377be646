#pragma once

#include <ranges>
#include <vector>

#include "combat/data/skill_event_data.h"
#include "combat/event/act_skill_event_handler.h"

// Adds events to a `DueList`. Of events that are due together, the last one comes first. An event without a
// time of its own gets that of the action data, and keeps it.
template <class List> void AddEvents(List& pending, std::vector<SkillEventData>& events) {
  for (SkillEventData& event : events | std::views::reverse) {
    if (event.delay < 0) event.delay = ACTSkillEventHandler::GetEventDelay(event.mainID, event.eventIdx);
    pending.Add(event.delay, event);
  }
}

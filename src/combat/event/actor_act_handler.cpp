#include "combat/event/actor_act_handler.h"

#include <ranges>

#include "act/actor/act_actor.h"
#include "combat/event/act_skill_event_handler.h"
#include "foundation/system/engine_prop_utils.h"

void ActorACTHandler::PlayEvents(const std::vector<SkillEventData>& events) {
  for (const SkillEventData& event : events | std::views::reverse) {
    const float delay =
        event.delay < 0 ? ACTSkillEventHandler::GetEventDelay(event.mainID, event.eventIdx) : event.delay;
    planned.Add(EnginePropUtils::Now() + delay, event);
  }
}

void ActorACTHandler::OnFrame() {
  while (const auto event = planned.TakeDue(EnginePropUtils::Now()))
    handler.OnEvent(GetOwner().Get<ACTActor>(), *event);
}

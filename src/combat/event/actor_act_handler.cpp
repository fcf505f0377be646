#include "combat/event/actor_act_handler.h"

#include <algorithm>
#include <ranges>

#include "act/actor/act_actor.h"
#include "combat/event/act_skill_event_handler.h"
#include "foundation/system/engine_prop_utils.h"

void ActorACTHandler::PlayEvents(const std::vector<SkillEventData>& events) {
  for (const SkillEventData& event : events) {
    const float delay =
        event.delay < 0 ? ACTSkillEventHandler::GetEventDelay(event.mainID, event.eventIdx) : event.delay;
    planned.push_back({event, EnginePropUtils::Now() + delay});
  }
}

// Of those that are due together, the last one planned comes first.
void ActorACTHandler::OnFrame() {
  const auto firstDue = std::ranges::stable_partition(
      planned, [now = EnginePropUtils::Now()](const Planned& one) { return one.time >= now; });
  const std::vector<Planned> due(firstDue.begin(), firstDue.end());
  planned.erase(firstDue.begin(), firstDue.end());
  for (const Planned& one : due | std::views::reverse) handler.OnEvent(GetOwner().Get<ACTActor>(), one.event);
}

#pragma once

#include <functional>
#include <vector>

#include "act/actor/actor_guest.h"
#include "combat/data/due_list.h"
#include "combat/event/act_handler.h"

// Plays events of skills on a character, though no skill runs. This component comes with the model, and
// serves the model's first creature.
class ActorACTHandler final : public ActorGuest {
 public:
  ActorACTHandler() { handler.movesDead = true; }

  // Plays each event after its delay, and none in this frame. Of events that are due together, the last one
  // comes first.
  void PlayEvents(const std::vector<SkillEventData>& events);

 private:
  void OnFrame() override;

  DueList<SkillEventData, std::less<>> planned;  // by real time
  ACTHandler handler;
};

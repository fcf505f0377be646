#pragma once

#include <vector>

#include "act/actor/actor_guest.h"
#include "combat/event/act_handler.h"

// Plays events of skills on the character that it sits on, though no skill runs. It comes with the model, and
// serves its first creature.
class ActorACTHandler final : public ActorGuest {
 public:
  // Each after its delay, and none in this frame.
  void PlayEvents(const std::vector<SkillEventData>& events);
  void SetQualitySetting(int32_t value) { handler.qualitySettingValue = value; }

 private:
  struct Planned {
    SkillEventData event;
    float time;  // real time
  };

  void OnFrame() override;

  std::vector<Planned> planned;
  ACTHandler handler;
};

#pragma once

#include "act/effects/act_visual_fx.h"
#include "combat/data/skill_event_data.h"
#include "platform/core/not_built.h"

// Plays the events of skills on a character.
class ACTHandler {
 public:
  VisualFXPriority priority = VisualFXPriority::L;  // of its effects
  int32_t qualitySettingValue = 0;                  // added to the player's

  void OnEvent(platform::Ref<ACTActor> /*actor*/, const SkillEventData& /*eventData*/) {
    platform::NotBuilt::Log("ACTHandler.OnEvent");
  }
};

#pragma once

#include <cstdint>

#include "act/effects/act_visual_fx.h"
#include "combat/data/skill_event_data.h"
#include "platform/core/delegate.h"
#include "platform/core/not_built.h"

class EntityCreature;

// Plays the events of skills on a character. Each skill, action and buff that runs has one of its own.
class ACTHandler {
 public:
  template <class T> using Ref = platform::Ref<T>;

  // Its effects play with their priority and quality from now on.
  void SetOwner(const EntityCreature& creature);

  platform::Vector3 actionActiveOrigin;  // of its action, when that began,
  platform::Vector3 actionJudgeOrigin;   // and when it strikes
  uint32_t mainTargetID = 0;
  VisualFXPriority priority = VisualFXPriority::L;
  int32_t qualitySettingValue = 0;  // added to the player's

  void OnEvent(Ref<ACTActor> /*actor*/, const SkillEventData& /*eventData*/) {
    platform::NotBuilt::Log("ACTHandler.OnEvent");
  }
  // Its caster is as outside any skill.
  void ResetDefaultState(const Ref<ACTActor>& /*actor*/) {}
  void BreakAllVisualFX() {}
  // Forgets all that it keeps. What plays goes on.
  void Clear() {}
};

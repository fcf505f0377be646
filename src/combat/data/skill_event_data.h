#pragma once

#include <cstdint>

// Names an event on the timeline of a skill, and tells when it is to play.
struct SkillEventData {
  // Where an event plays. With the last two it also waits for that moment of its action.
  enum Extend : int32_t { OnCaster, AtActiveOrigin, AtJudge, AtFixTime };

  int32_t mainID = 0;    // of the skill
  int32_t eventIdx = 0;  // of the event in it
  float delay = 0;       // seconds; below 0 that of the event itself
  int32_t extend = OnCaster;
  int32_t duration = 0;  // milliseconds, in place of the effect's own if above 0
};

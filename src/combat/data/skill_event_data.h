#pragma once

#include <cstdint>

// Names an event on the timeline of a skill, and tells when it is to play.
struct SkillEventData {
  // Where an event plays, and so also when: at the beginning of its action, when that strikes, or at its
  // fixed time.
  enum Extend : int32_t { OnCaster, AtActiveOrigin, AtJudge, AtFixTime };

  int32_t mainID = 0;    // of the skill
  int32_t eventIdx = 0;  // of the event in it
  float delay = 0;       // seconds; below 0 that of the event itself
  int32_t extend = OnCaster;
  int32_t duration = 0;  // milliseconds, in place of the effect's own if above 0
};

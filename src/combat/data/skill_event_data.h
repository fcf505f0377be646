#pragma once

#include <cstdint>

// Names an event on the timeline of a skill, and tells when it is to play.
struct SkillEventData {
  int32_t mainID = 0;    // of the skill
  int32_t eventIdx = 0;  // of the event in it
  float delay = 0;       // seconds; below 0 that of the event itself
  int32_t extend = 0;    // 1: where its action begins, 2: when that strikes, 3: at its fixed time
  int32_t duration = 0;  // milliseconds, in place of the effect's own if above 0
};

#pragma once

#include <cstdint>

struct ACTSkillEventHandler {
  // In seconds. 0 for an event that the action data lack, which is logged.
  static float GetEventDelay(int32_t mainID, int32_t eventIdx);
};

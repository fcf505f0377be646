#pragma once

#include <algorithm>
#include <cstdint>

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"

// The charges of a skill, as a store of time. The store is full at first, each use takes `roundCD` out of it,
// and real time fills it again. All in seconds.
class LimitedSkillData {
 public:
  LimitedSkillData(float roundCD, float maxTime)
      : roundCD(roundCD), maxTime(maxTime), storedTime(maxTime), recordTime(EnginePropUtils::Now()) {}

  float curTime() const {
    return std::min(storedTime + static_cast<float>(EnginePropUtils::Now() - recordTime), maxTime);
  }
  // Frames may add up to a bit less than a charge, so a rest of less than a millisecond counts for nothing.
  bool IsCanUse() const { return platform::Clock::WholeMs(roundCD - curTime()) <= 0; }
  // Without a charge the store sinks below 0, and takes longer to fill.
  void UseOne() {
    storedTime = curTime() - roundCD;
    recordTime = EnginePropUtils::Now();
  }

 private:
  float roundCD, maxTime;
  float storedTime;
  double recordTime;  // when `storedTime` was right
};

#pragma once

#include <algorithm>
#include <cstdint>

#include "combat/skill/time_left.h"
#include "foundation/system/engine_prop_utils.h"

// The charges of a skill, as a store of time. The store is full at first, each use takes `roundCD` out of it,
// and real time fills it again. All in seconds.
class LimitedSkillData {
 public:
  LimitedSkillData(float roundCD, float maxTime)
      : roundCD(roundCD), maxTime(maxTime), storedTime(maxTime), recordTime(EnginePropUtils::Now()) {}

  float curTime() const {
    return std::min(storedTime + static_cast<float>(EnginePropUtils::Now() - recordTime), maxTime);
  }
  bool IsCanUse() const { return !IsTimeLeft(roundCD - curTime()); }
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

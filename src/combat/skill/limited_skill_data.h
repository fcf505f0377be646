#pragma once

#include <algorithm>
#include <cstdint>

#include "foundation/system/engine_prop_utils.h"

// The charges of a skill: time that it stores, and of which each use takes a part. It is full at first, and
// fills again with real time. All in seconds.
class LimitedSkillData {
 public:
  LimitedSkillData(float roundCD, float maxTime)
      : roundCD(roundCD), maxTime(maxTime), storedTime(maxTime), recordTime(EnginePropUtils::Now()) {}

  float curTime() const { return std::min(storedTime + (EnginePropUtils::Now() - recordTime), maxTime); }
  bool IsCanUse() const { return curTime() >= roundCD; }
  // Without a charge it takes longer to fill.
  void UseOne() {
    storedTime = curTime() - roundCD;
    recordTime = EnginePropUtils::Now();
  }

 private:
  float roundCD, maxTime;
  float storedTime, recordTime;  // so much, and when
};

#pragma once

#include "platform/core/singleton.h"

// Slows the game's time for a while, or stops it.
class ACTTimeScaleManager {
 public:
  static constexpr float NORMAL_TIME_SCALE = 1;

  static ACTTimeScaleManager& GetInstance() { return platform::Singleton<ACTTimeScaleManager>(); }

  // For so many real seconds. A later call takes the place of an earlier one.
  void KeepTimeScale(float scale, float time);
  // Normal time, at once. When the held time would have been over, it is set once more.
  void CancelTimeScale();
  // Once a frame.
  void OnUpdate();

 private:
  float endTime = 0;  // real time
  float lastTimeScale = NORMAL_TIME_SCALE;
};

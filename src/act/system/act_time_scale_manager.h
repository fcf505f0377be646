#pragma once

#include "platform/core/singleton.h"

// Changes the speed of the game's time for a while; 0 stops it.
class ACTTimeScaleManager {
 public:
  static constexpr float NORMAL_TIME_SCALE = 1;

  static ACTTimeScaleManager& GetInstance() { return platform::Singleton<ACTTimeScaleManager>(); }

  // Holds `scale` for `time` seconds of real time. A later call replaces an earlier one.
  void KeepTimeScale(float scale, float time);
  // Sets normal time at once. It is set once more when the held time would have been over.
  void CancelTimeScale();
  // Once a frame.
  void OnUpdate();

 private:
  double endTime = 0;  // real time
  float lastTimeScale = NORMAL_TIME_SCALE;
};

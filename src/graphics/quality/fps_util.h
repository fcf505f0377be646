#pragma once

#include <cstdint>
#include <vector>

#include "foundation/system/driver_behaviour.h"
#include "platform/core/singleton.h"

// Measures the frame rate in real time, so that scripts can lower their load while the game runs slowly.
class FPSUtil final : public DriverBehaviour {
 public:
  struct Rates {
    float fps = 0;          // in the last half second
    float averageFps = 30;  // in the last 60 of those
    bool lowFps = false;    // that average was below 20. Scripts may overwrite it
  };
  static Rates& Shared() { return platform::Singleton<Rates>(); }

  // Frames don't count while any key is paused. At the start none is, whatever the flag says.
  static void InitPauseState(const std::vector<int32_t>& keys, bool isPaused);
  static void SetPauseState(int32_t key, bool isPaused);

 private:
  void OnFirstFrame() override;
  void OnFrame() override;
  void AddToAverage(float fps);

  double intervalBegin = 0;  // on the game's copy of the real clock
  int32_t frames = 0;
  float sumOfRates = 0;
  int32_t rateCount = 0;
};

#pragma once

#include <cstdint>

// For what is looked at only now and then: the first call is due, and then every tenth.
class FrameCountdown {
 public:
  bool IsDue() {
    if (--spaceTime > 0) return false;
    spaceTime = Frames;
    return true;
  }

 private:
  static constexpr int32_t Frames = 10;

  int32_t spaceTime = 0;
};

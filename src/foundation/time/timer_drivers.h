#pragma once

#include "foundation/system/driver_behaviour.h"

// Ticks `TimerHeap` in each frame. At time scale 0 it does not, and what falls due meanwhile fires after it.
class TimerHeapDriver final : public DriverBehaviour {
 public:
  static constexpr int kFrameOrder = -90;

 private:
  void OnFrame() override;
};

// Ticks `FrameTimerHeap` in each frame.
class FrameTimerHeapDriver final : public DriverBehaviour {
 public:
  static constexpr int kFrameOrder = TimerHeapDriver::kFrameOrder;

 private:
  void OnFrame() override;
};

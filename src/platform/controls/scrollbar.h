#pragma once

#include <cstdint>

#include "platform/controls/sliding_control.h"

namespace platform {
// Shows which part of something is in view, and lets a player choose another. Its value runs from 0 to 1.
class Scrollbar : public SlidingControl {
 public:
  // The part that is in view, and that the handle takes of the way.
  float GetSize() const { return size; }
  void SetSize(float part) { Change(size, Clamp01(part)); }

  // How many values there are. Fewer than two mean any value.
  int32_t GetSteps() const { return steps; }
  void SetSteps(int32_t count) { Change(steps, count); }

 protected:
  float Limit(float input) const override;
  float GetHandleStart() const override { return GetValue() * (1 - size); }
  float GetHandleLength() const override { return size; }
  // A handle that fills the way stays at its begin.
  float GetValueAt(float handleStart) const override { return size < 1 ? handleStart / (1 - size) : 0; }

 private:
  float size = 0.2f;
  int32_t steps = 0;
};
}  // namespace platform

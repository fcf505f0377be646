#pragma once

#include "platform/controls/sliding_control.h"

namespace platform {
// Lets a player choose a number between two others.
class Slider : public SlidingControl {
 public:
  float GetMinValue() const { return minValue; }
  void SetMinValue(float input) { Change(minValue, input); }
  float GetMaxValue() const { return maxValue; }
  void SetMaxValue(float input) { Change(maxValue, input); }
  bool HasWholeNumbers() const { return wholeNumbers; }
  void SetWholeNumbers(bool on) { Change(wholeNumbers, on); }

  // Reaches from the begin of the way to the value.
  Ref<SceneObject> GetFill() const { return fill; }
  void SetFill(Ref<SceneObject> object) { Change(fill, object); }

 protected:
  float Limit(float input) const override;
  float GetHandleStart() const override;
  float GetHandleLength() const override { return 0; }
  float GetValueAt(float handleStart) const override { return Lerp(minValue, maxValue, handleStart); }
  const SceneObject& GetTrack() const override;
  void Show() const override;

 private:
  float minValue = 0;
  float maxValue = 1;
  bool wholeNumbers = false;
  Ref<SceneObject> fill;
};
}  // namespace platform

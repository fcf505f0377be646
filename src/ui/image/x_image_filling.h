#pragma once

#include <vector>

#include "ui/image/fill_bar.h"

// Fills the image on its object. If that has children, their images are the further laps.
class XImageFilling final : public ui::FillBar {
 public:
  XImageFilling() : FillBar({.dropsLaps = true}) {}

  // Shows it at once. Of a value above 1 the last lap is full.
  void SetValueDirectly(float value) override;
  void ShowValue() override;
  // Without this the bar only rises: it gets to a lower value by way of a full one.
  void SetCanFillReduce(bool on) { canFillReduce = on; }

 private:
  platform::Ref<platform::Image> FindImage() override;
  void Show(float value, float fill) override { ShowLap(value - fill, fill); }
  void ShowLap(float lap, float fill) const;

  std::vector<platform::Ref<platform::Image>> laps;  // the first one is its own
};

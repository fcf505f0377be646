#pragma once

#include "ui/image/fill_bar.h"

// Shows its value by the scale of its object, which has an image. It is empty at first, whatever shows.
class XImageScaleFilling final : public ui::FillBar {
 public:
  XImageScaleFilling() : FillBar({.beginsEmpty = true, .dropsLaps = true, .oneStaysFull = true}) {}

  // Above 1 it is longer than a full one.
  void ShowValue() override { Show(GetValue(), GetValue()); }
  // Else the bar is upright.
  void SetHorizontal(bool on) { isHorizontal = on; }

 private:
  platform::Ref<platform::Image> FindImage() override;
  void Show(float value, float fill) override;

  bool isHorizontal = true;
};

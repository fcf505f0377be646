#pragma once

#include <cstdint>
#include <vector>

#include "foundation/time/timer_heap.h"
#include "platform/ui/image.h"
#include "ui/container/x_container.h"

// Warns the player that he has few hit points left: its object shows, and all its images pulse. It hides
// itself when it is created, and then watches the player who is there, so its panel comes and goes with him.
class XLowHPContainer final : public XContainer {
 private:
  void OnCreated() override;
  bool FindImages();
  // Whenever his hit points are set.
  void ShowWarningImage();
  void Twinkle();
  void SetAlpha(float newAlpha);

  std::vector<platform::Ref<platform::Image>> images;
  uint32_t pulseTimer = TimerHeap::INVALID_ID;  // runs while the warning shows
  float alpha = 0;                              // 255 is opaque
  bool isRising = false;
};

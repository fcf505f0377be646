#pragma once

#include <array>

#include "platform/input/touches.h"
#include "view/input/gestures/base_touches_motion.h"

// Two of the `FreeFingers` zoom, and a single one turns.
class FingerTouchesMotion final : public BaseTouchesMotion {
 public:
  FingerTouchesMotion();

 private:
  using Touch = platform::Touch;

  // How two fingers lay when they began to zoom.
  struct Pinch {
    std::array<int32_t, 2> fingers;
    float spread;  // pixels
    float distance;
  };

  explicit FingerTouchesMotion(const std::array<float, 5>& params);

  void UpdateScale() override;
  std::optional<TouchRotateMotion::Drag> FindDrag() override;

  const float distancePerPixel;
  const float leastMovement;  // pixels to the side, in the frame in which a drag begins
  Pinch pinch{};
};

#pragma once

#include <array>

#include "view/input/gestures/base_touches_motion.h"

// The wheel zooms, and the view glides on for a while after it; the button of the player's scheme turns.
class MouseTouchesMotion final : public BaseTouchesMotion {
 public:
  MouseTouchesMotion();

 private:
  struct Glide {
    float axis;   // of the wheel, when it gave the speed
    float speed;  // per frame
    double end;   // real time
  };

  explicit MouseTouchesMotion(const std::array<float, 5>& params);

  void UpdateScale() override;
  std::optional<TouchRotateMotion::Drag> FindDrag() override;

  const float speedPerAxis;
  const float glideSeconds;
  Glide glide{};
  platform::Vector2 lastPosition;
};

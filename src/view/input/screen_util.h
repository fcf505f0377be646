#pragma once

#include "platform/math/vector.h"
#include "platform/scene/component.h"

// Watches the size of the screen, and tells everybody of a new one with the scale that fits the UI's panel.
class ScreenUtil final : public platform::Component {
 public:
  static constexpr int PANEL_WIDTH = 1280;
  static constexpr int PANEL_HEIGHT = 720;

  // The size of the screen as last measured, in pixels.
  static int ScreenWidth();
  static int ScreenHeight();
  // Pixels for a unit of the panel.
  static float screenScale();

  // Whether a swipe that begins at this pixel counts: it must do so well within the screen.
  static bool CanSlide(platform::Vector2 point);

 private:
  void OnFrame() override;

  int framesToSkip = 0;
};

#pragma once

#include "engine/core/utilities/screen_utils.h"
#include "platform/scene/component.h"

// Watches the size of the screen, and tells everybody of a new one with the scale that fits the UI's panel.
class ScreenUtil final : public platform::Component {
 public:
  static constexpr int PANEL_WIDTH = static_cast<int>(ScreenUtils::Panel.x);
  static constexpr int PANEL_HEIGHT = static_cast<int>(ScreenUtils::Panel.y);

  // The size of the screen as last measured, in pixels.
  static int ScreenWidth() { return ScreenUtils::Instance().ScreenWidth; }
  static int ScreenHeight() { return ScreenUtils::Instance().ScreenHeight; }
  // Pixels for a unit of the panel.
  static float screenScale();

  // Whether a swipe that begins at this pixel counts: it must do so well within the screen.
  static bool CanSlide(platform::Vector2 point);

 private:
  void OnFrame() override;

  int framesToSkip = 0;
};

#pragma once

#include <optional>

#include "platform/render/camera.h"
#include "ui/container/x_container.h"
#include "view/input/screen_util.h"

// An element of the UI that goes with a point of the world. Its parent's origin must be the lower left corner
// of the screen. It stays where the layout has it until somebody shows it.
class WorldMarker : public XContainer {
 public:
  static constexpr int kLateOrder = 60;  // after the camera has moved, or it would trail behind its point

  // Where it waits while there is nothing to show, in units of the UI.
  static constexpr platform::Vector3 HIDE_POSITION{-1000, -1200, 0};

  // Follows the point from now on.
  void Show(platform::Vector3 worldPoint);
  virtual void Hide();

 protected:
  // The point to follow in this frame. Without one the element stays where it is.
  virtual std::optional<platform::Vector3> FindPoint() { return point; }
  // Each frame, while there is a point to follow.
  virtual void Follow(const platform::Camera& camera, platform::Vector3 worldPoint) = 0;

  // In pixels of the screen.
  void MoveTo(platform::Vector3 pixel) { Place(pixel / ScreenUtil::screenScale()); }
  void Park() { Place(HIDE_POSITION); }

  std::optional<platform::Vector3> point;  // in the world
  float additiveHeight = 0;                // metres that are part of the point, but not of the goal

 private:
  void OnLateFrame() override;
  void Place(platform::Vector3 localPosition);
};

#pragma once

#include <optional>

#include "view/input/gestures/screen_region.h"

// Turns the view as a finger or the mouse is dragged. A drag begins with the angles that the camera has.
class TouchRotateMotion {
 public:
  using Vector2 = platform::Vector2;
  using Vector3 = platform::Vector3;

  // What may turn the view in this frame; in pixels.
  struct Drag {
    Vector2 position;
    Vector2 movement;
    bool mayBegin;
  };

  TouchRotateMotion(const view::ScreenRegion& region, float degreesPerPixel);

  void OnStart();
  void OnUpdate(const std::optional<Drag>& drag, Vector3 cameraAngles);
  void End();
  bool IsTouching() const { return isTouching; }

  Vector3 GetRotation() const { return rotation; }

 private:
  void Begin(Vector3 cameraAngles);
  void Turn(Vector2 movement);
  bool HasLeftItsPlace(Vector2 position);

  const view::ScreenRegion region;
  const float degreesPerPixel;
  Vector3 rotation;  // degrees; a negative pitch looks up
  float minPitch = 0;
  float maxPitch = 0;
  std::optional<Vector2> firstPosition;
  bool isTouching = false;
};

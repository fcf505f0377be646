#pragma once

#include <memory>

#include "view/input/gestures/touch_rotate_motion.h"
#include "view/input/gestures/touch_scale_motion.h"

// Works out how the player zooms and turns the view. A motion of the camera starts this with its own distance
// and angles, steps it while it isn't on its way itself, and takes over what the gestures have reached.
class BaseTouchesMotion {
 public:
  // Gestures of fingers where the game is played so, else of the mouse.
  static std::unique_ptr<BaseTouchesMotion> Make();
  virtual ~BaseTouchesMotion() = default;

  void OnStart(TouchScaleMotion::View farthest, bool keepScale);
  void OnUpdate(platform::Vector3 cameraAngles);
  // Ends what is under way.
  void LetGo();

  const TouchScaleMotion& Scale() const { return scale; }
  const TouchRotateMotion& Rotate() const { return rotate; }

 protected:
  BaseTouchesMotion(TouchScaleMotion::View nearest, float degreesPerPixel);

  virtual void UpdateScale() = 0;
  virtual std::optional<TouchRotateMotion::Drag> FindDrag() = 0;

  const view::ScreenRegion region;  // where a gesture may begin
  TouchScaleMotion scale;

 private:
  TouchRotateMotion rotate;
};

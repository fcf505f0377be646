#pragma once

#include <memory>

#include "view/input/gestures/touch_rotate_motion.h"
#include "view/input/gestures/touch_scale_motion.h"

// How the player zooms and turns the view. These only work out numbers: a motion of the camera starts them
// with its own, steps them while it isn't on its way, and takes from each what it has reached.
class BaseTouchesMotion {
 public:
  // By fingers where the game is played so, else by the mouse.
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

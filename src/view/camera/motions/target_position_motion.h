#pragma once

#include "view/camera/base_camera_motion.h"
#include "view/camera/motion_parts.h"
#include "view/input/gestures/base_touches_motion.h"

// Goes to a place while it looks at its target, and stays there. The player's gestures change the shared
// record then, but not what he sees.
class TargetPositionMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::TARGET_POSITION; }
  void Start() override;
  void OnUpdate() override;
  bool IsAdjusting() const override { return isMoving; }
  void Stop() override { isMoving = false; }

 private:
  void Move();
  void FollowGestures();
  void LookAtTarget();

  const std::unique_ptr<BaseTouchesMotion> gestures = BaseTouchesMotion::Make();
  view::EvenEasing<platform::Vector3> move;
  platform::Vector3 position;
  float elapsed = 0;
  bool isMoving = false;
};

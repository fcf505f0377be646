#pragma once

#include "view/camera/base_camera_motion.h"
#include "view/camera/motion_parts.h"

// Goes to a place and turns to the given angles, each in its time. Then it leaves the camera alone.
class RotationPositionMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::ROTATION_POSITION; }
  void Start() override;
  void OnUpdate() override;
  bool IsAdjusting() const override { return isTurning || isMoving; }
  void Stop() override { isTurning = isMoving = false; }

 private:
  view::AngleEasing turn;
  view::EvenEasing<platform::Vector3> move;
  platform::Vector3 rotation;
  platform::Vector3 position;
  float elapsed = 0;
  bool isTurning = false;
  bool isMoving = false;
};

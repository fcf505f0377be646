#pragma once

#include "view/camera/base_camera_motion.h"
#include "view/camera/motion_parts.h"

// The everyday camera: it turns around a point that trails the target, and takes no gestures.
class RotationTargetMotion final : public BaseCameraMotion {
 public:
  explicit RotationTargetMotion(VornMainCamera& mainCamera);

  CameraMotionType GetCameraType() const override { return CameraMotionType::ROTATION_TARGET; }
  void Start() override;
  void OnUpdate() override;
  bool IsAdjusting() const override { return orbit.IsOnTheWay(); }
  // Keeps the camera's angles, with which the next everyday motion may begin.
  void Stop() override;

  // With which the motion was started last.
  float originalDistance() const { return startDistance; }
  platform::Vector3 originalRotation() const { return startRotation; }

 private:
  const view::FocusFollow focus;
  const float maxDiveH;  // metres
  view::OrbitEasing orbit;
  float startDistance = 0;
  platform::Vector3 startRotation;
};

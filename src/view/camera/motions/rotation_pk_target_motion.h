#pragma once

#include "view/camera/base_camera_motion.h"
#include "view/camera/motion_parts.h"
#include "view/input/gestures/base_touches_motion.h"

// Turns around a target that is locked on. Once the camera has arrived, the player may zoom and turn it.
class RotationPKTargetMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::ROTATION_PK_TARGET; }
  void Start() override;
  void GoOn() override;
  void OnUpdate() override;
  bool IsAdjusting() const override { return orbit.IsOnTheWay(); }
  void Stop() override { orbit.Stop(); }

 private:
  struct Limits {
    float maxElevation;       // degrees
    float maxPitchDownAngle;  // degrees, for a camera that looks up
    float maxDiveH;           // metres
  };
  static Limits ReadLimits();

  // The angles that the camera takes: those of the orbit can be steeper.
  platform::Vector3 GetAngles() const;
  void FollowGestures();

  const view::FocusFollow focus;
  const Limits limits = ReadLimits();
  const std::unique_ptr<BaseTouchesMotion> gestures = BaseTouchesMotion::Make();
  view::OrbitEasing orbit;
};

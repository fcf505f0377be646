#pragma once

#include "view/camera/base_camera_motion.h"
#include "view/camera/motion_parts.h"

// Goes around its target to the given angles and distance, the shorter way, and stays with it there.
class CloseUpMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::CLOSE_UP; }
  void Start() override;
  void OnUpdate() override;
  bool IsAdjusting() const override { return orbit.IsOnTheWay(); }
  void Stop() override { orbit.Stop(); }

 private:
  const view::FocusFollow focus;
  view::OrbitEasing orbit;
};

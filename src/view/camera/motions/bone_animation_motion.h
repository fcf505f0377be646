#pragma once

#include "view/camera/base_camera_motion.h"

// The camera goes where the animation of a creature's model takes it.
class BoneAnimationMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::BONE_ANIMATION; }
  // If the creature has no model, the camera stays where it is.
  void Start() override;
  void OnUpdate() override;
  void Stop() override { data.animatedBone = nullptr; }
};

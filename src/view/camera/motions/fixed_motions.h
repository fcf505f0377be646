#pragma once

#include "view/camera/base_camera_motion.h"

// Motions that place the camera by one rule in every frame, and never ease.

// Looks down at its target, always as steeply and against z.
class FixedAngleMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::FIXED_ANGLE; }
  void Start() override {}
  void OnUpdate() override;
};

// Looks its target in the face, for a talk. Meanwhile nothing on the layer of characters is drawn.
class FaceToTargetMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  CameraMotionType GetCameraType() const override { return CameraMotionType::FACE_TARGRT; }
  void Start() override;
  void OnUpdate() override;
  void Stop() override;
};

// Looks down at the player, along z, while he aims a skill. The target and the angles of the record don't
// count.
class DragSkillMotion final : public BaseCameraMotion {
 public:
  explicit DragSkillMotion(VornMainCamera& mainCamera);

  CameraMotionType GetCameraType() const override { return CameraMotionType::DRAG_SKILL; }
  void Start() override {}
  void OnUpdate() override;

 private:
  float distanceToPlayer;
  float angleToPlayer;  // the pitch, in degrees
};

// Flies with the camera of a rig in the scene. Until there is one, the main camera rests.
class LookAtTargetForwardMotion final : public BaseCameraMotion {
 public:
  using BaseCameraMotion::BaseCameraMotion;

  // Everybody takes this motion for the everyday camera.
  CameraMotionType GetCameraType() const override { return CameraMotionType::ROTATION_TARGET; }
  void Start() override { OnUpdate(); }
  void OnUpdate() override;

 private:
  platform::Ref<platform::Transform> flycamera;
};

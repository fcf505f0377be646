#pragma once

#include "view/camera/base_camera_motion.h"

// Swings behind the player, a little to the side, and looks past him at what he has locked on.
class TwoTargetPlusMotion final : public BaseCameraMotion {
 public:
  explicit TwoTargetPlusMotion(VornMainCamera& mainCamera);

  CameraMotionType GetCameraType() const override { return CameraMotionType::TWO_TARGET_PLUS; }
  void Start() override;
  void OnUpdate() override;

 private:
  float SwingAt(float gap) const;

  float deltaY;            // metres that the camera stands above the player
  float maxDeltaY;         // metres above him that it looks at most
  float angleToPlayer;     // degrees to the side
  float distanceToPlayer;  // metres
  // How much of the way the camera swings in each frame: the least while the two stand in one place, the most
  // from `checkDist` metres between them on.
  float minDeltaRound;
  float maxDeltaRound;
  float checkDist;
};

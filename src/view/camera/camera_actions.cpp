#include "view/camera/camera_actions.h"

#include <utility>

#include "view/camera/camera_manager.h"

void CameraAction::OnFrame() {
  if (!std::exchange(isRunning, run) && run) Run();
  if (std::exchange(reset, false)) CameraManager::GetInstance().ResetCameraInfo();
}

void RotateCamera::Run() const {
  CameraManager::GetInstance().ChangeToRotationTargetMotion(target,
                                                            {.localEulerAngle = rotation,
                                                             .rotationDuration = rotationDuration,
                                                             .rotationAccelerateRate = rotationAccelerateRate,
                                                             .distance = distance,
                                                             .distanceDuration = distanceDuration});
}

void MoveCamera::Run() const {
  CameraManager::GetInstance().ChangeToRotationPositionMotion(
      rotation, rotationDuration, rotationAccelerateRate, position, positionDuration);
}

void CameraLookAt::Run() const {
  CameraManager::GetInstance().ChangeToTargetPositionMotion(target, rotationDuration, rotationMinSpeed,
                                                            targetPosition, positionDuration);
}

#include "view/camera/motions/rotation_position_motion.h"

void RotationPositionMotion::Start() {
  elapsed = 0;
  isTurning = isMoving = true;
  rotation = camera.GetLocalEulerAngles();
  position = camera.GetPosition();
  turn.Start(rotation, data);
  move.Start(position, data.targetPosition, data.positionDuration);
  if (data.rotationDuration <= 0 || data.positionDuration <= 0) OnUpdate();
}

void RotationPositionMotion::OnUpdate() {
  if (!IsAdjusting()) return;
  elapsed += deltaTime();
  if (isTurning) isTurning = turn.Step(rotation, data, elapsed, deltaTime());
  if (isMoving)
    isMoving = move.Step(position, data.targetPosition, data.positionDuration, elapsed, deltaTime());
  camera.SetPosition(position);
  camera.SetLocalEulerAngles(rotation);
}

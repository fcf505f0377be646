#include "view/camera/motions/target_position_motion.h"

using platform::Vector3;

namespace {
constexpr float SlightTurn = 0.05f;  // degrees
}  // namespace

void TargetPositionMotion::Start() {
  constexpr bool KeepScale = true;  // a scripted view is no reason to forget his zoom
  gestures->OnStart({data.targetDistance, data.targetRotation.x}, KeepScale);
  elapsed = 0;
  isMoving = true;
  position = camera.GetPosition();
  move.Start(position, data.targetPosition, data.positionDuration);
  if (data.positionDuration <= 0) OnUpdate();
}

void TargetPositionMotion::OnUpdate() {
  isMoving ? Move() : FollowGestures();
  if (data.target) LookAtTarget();
}

void TargetPositionMotion::Move() {
  elapsed += deltaTime();
  isMoving = move.Step(position, data.targetPosition, data.positionDuration, elapsed, deltaTime());
  camera.SetPosition(position);
}

void TargetPositionMotion::FollowGestures() {
  gestures->OnUpdate(data.targetRotation);
  if (gestures->Rotate().IsTouching()) data.targetRotation.y = gestures->Rotate().GetRotation().y;
}

// A slight turn takes several frames, so that the view doesn't tremble with its target.
void TargetPositionMotion::LookAtTarget() {
  const Vector3 before = camera.GetLocalEulerAngles();
  camera.LookAt(data.target->GetPosition());
  const Vector3 after = camera.GetLocalEulerAngles();
  const float turn = Angle(before, after), seconds = data.rotationDuration;
  if (turn == 0 || turn >= SlightTurn || seconds <= 0 || turn / seconds <= data.rotationMinSpeed) return;
  camera.SetLocalEulerAngles(Lerp(before, after, 1 - 1 / seconds));
}

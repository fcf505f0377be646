#include "view/camera/motions/rotation_pk_target_motion.h"

#include <algorithm>

#include "config/lookups/global_params_helper.h"
#include "platform/math/scalar.h"

using platform::Vector3;

RotationPKTargetMotion::Limits RotationPKTargetMotion::ReadLimits() {
  const auto [elevation, pitchDown, dive] =
      global_params_helper::GetFloats<3>(GlobalParamId::default_camera_h_rotate_params);
  return {elevation, pitchDown, dive};
}

void RotationPKTargetMotion::Start() {
  gestures->OnStart({data.targetDistance, data.targetRotation.x}, keepTouchesScale);
  data.targetRotation.x = gestures->Scale().GetView().pitch;
  GoOn();
}

// The record has the player's zoom by now, so it must not go through that once more.
void RotationPKTargetMotion::GoOn() {
  gestures->LetGo();
  data.targetDistance = gestures->Scale().GetView().distance;
  if (!orbit.Start(camera, data)) OnUpdate();
}

void RotationPKTargetMotion::OnUpdate() {
  orbit.IsOnTheWay() ? orbit.Step(data, deltaTime()) : FollowGestures();
  focus.Step(data, deltaTime());
  const Vector3 angles = GetAngles();
  view::PlaceOnOrbit(camera, data.focusPoint, angles,
                     view::LimitDive(orbit.distance, angles.x, limits.maxDiveH));
  view::PullBeforeWall(camera, data.focusPoint);
}

void RotationPKTargetMotion::FollowGestures() {
  gestures->OnUpdate(GetAngles());
  if (gestures->Scale().IsTouching()) orbit.distance = gestures->Scale().GetView().distance;
  if (gestures->Rotate().IsTouching())
    orbit.rotation = data.targetRotation = gestures->Rotate().GetRotation();
}

Vector3 RotationPKTargetMotion::GetAngles() const {
  const float pitch = std::min(platform::SignedDegrees(orbit.rotation.x), limits.maxElevation);
  return {std::max(pitch, -limits.maxPitchDownAngle), orbit.rotation.y, 0};
}

#include "view/camera/motions/rotation_target_motion.h"

#include "config/lookups/global_params_helper.h"
#include "view/camera/vorn_main_camera.h"

using platform::Vector3;

RotationTargetMotion::RotationTargetMotion(VornMainCamera& mainCamera)
    : BaseCameraMotion(mainCamera),
      maxDiveH(global_params_helper::GetFloats<3>(GlobalParamId::default_camera_h_rotate_params)[2]) {}

void RotationTargetMotion::Start() {
  startDistance = data.targetDistance;
  startRotation = data.targetRotation;
  if (!orbit.Start(camera, data)) OnUpdate();
}

void RotationTargetMotion::OnUpdate() {
  orbit.Step(data, deltaTime());
  focus.Step(data, deltaTime());
  const Vector3 pivot = data.focusPoint + Vector3::Up * data.height;
  view::PlaceOnOrbit(camera, pivot, orbit.rotation,
                     view::LimitDive(orbit.distance, orbit.rotation.x, maxDiveH));
}

void RotationTargetMotion::Stop() {
  orbit.Stop();
  VornMainCamera::Shared().LAST_ROTATION_TARGET_ROTATION = camera.GetLocalEulerAngles();
}

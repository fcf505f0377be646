#include "view/camera/motions/fixed_motions.h"

#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/text/a10001.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_target_proxy.h"
#include "view/camera/motion_parts.h"
#include "view/camera/vorn_main_camera.h"

using namespace platform;

namespace {
struct FlyRig : foundation::Names<FlyRig> {
  const std::string ObjectName = Text(11038);
};
}  // namespace

void FixedAngleMotion::OnUpdate() {
  constexpr float AgainstZ = 180;
  view::PlaceOnOrbit(camera, data.GetTargetPosition(), {data.targetRotation.x, AgainstZ, 0},
                     data.targetDistance);
}

void FaceToTargetMotion::Start() {
  const LayerMask characters = Layers::MaskOf(PhysicsLayerDefine::Instance().Actor);
  mainCamera.cameraCom().layers = mainCamera.defaultCullingMask & ~characters;
}

void FaceToTargetMotion::OnUpdate() {
  const Vector3 face = data.target->GetPosition();
  camera.SetPosition(face + data.target->GetForward() * data.targetDistance + Vector3::Up * data.faceHeight);
  camera.LookAt(face);
}

void FaceToTargetMotion::Stop() { mainCamera.cameraCom().layers = mainCamera.defaultCullingMask; }

DragSkillMotion::DragSkillMotion(VornMainCamera& mainCamera) : BaseCameraMotion(mainCamera) {
  const auto params = global_params_helper::GetFloats<2>(GlobalParamId::aiming_camera_params);
  distanceToPlayer = params[0];
  angleToPlayer = params[1];
}

void DragSkillMotion::OnUpdate() {
  const Vector3 player = CameraTargetProxy::instance().GetTransform().GetPosition();
  view::PlaceOnOrbit(camera, player, {angleToPlayer, 0, 0}, distanceToPlayer);
}

void LookAtTargetForwardMotion::OnUpdate() {
  if (!flycamera) {
    const Ref<SceneObject> rig = Scenes::Find(FlyRig::Instance().ObjectName);
    const Ref<SceneObject> eye = rig ? rig->FindChild("Camera") : nullptr;
    if (!eye) return;
    flycamera = eye->GetTransform();
  }
  camera.SetPosition(flycamera->GetPosition());
  camera.SetRotation(flycamera->GetRotation());
}

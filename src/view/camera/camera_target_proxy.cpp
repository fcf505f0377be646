#include "view/camera/camera_target_proxy.h"

#include <algorithm>

#include "config/lookups/global_params_helper.h"
#include "engine/core/utilities/extend_tools.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
struct ProxyNames : foundation::Names<ProxyNames> {
  const std::string CameraTargetProxy = Text(20084);
};

constexpr float FarthestTrail = 10;  // metres

// Covers a part of the way in each frame. A frame that is too long for the rate leaves the point where it is.
Vector3 Trail(Vector3 point, Vector3 goal, float rate) {
  const Vector3 way = goal - point;
  if (Length(way) > FarthestTrail) return goal;
  const float part = rate * EnginePropUtils::Instance().deltaTime;
  return part > 1 ? point : point + way * part;
}
}  // namespace

CameraTargetProxy& CameraTargetProxy::instance() {
  Ref<CameraTargetProxy>& proxy = Singleton<Ref<CameraTargetProxy>>();
  if (!proxy) {
    const Ref<SceneObject> object = SceneObject::Create(ProxyNames::Instance().CameraTargetProxy);
    object->Persist();
    proxy = object->Add<CameraTargetProxy>();
  }
  return *proxy;
}

void CameraTargetProxy::LetGoOf(const SceneObject& object) {
  const Ref<CameraTargetProxy> proxy = Singleton<Ref<CameraTargetProxy>>();
  if (!proxy) return;
  ExtendTools::ForgetWithin(object, proxy->targetTransform);
  ExtendTools::ForgetWithin(object, proxy->lockTargetTranform);
}

void CameraTargetProxy::OnCreated() {
  lockTargetProxyPos = GetTransform().GetPosition();
  const auto params = global_params_helper::GetFloats<3>(GlobalParamId::camera_target);
  lockDistance = params[0];
  lockSpeedRate = params[1];
  lockSpeedRatePlus = params[2];
}

void CameraTargetProxy::OnFrame() {
  const Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (!camera || !targetTransform) return;
  camera->currentMotionType() == CameraMotionType::TWO_TARGET ? FollowBetween() : FollowBoth();
}

void CameraTargetProxy::FollowBoth() {
  Transform& transform = GetTransform();
  transform.SetPosition(Trail(transform.GetPosition(), targetTransform->GetPosition(), lockSpeedRatePlus));
  if (!lockTargetTranform) return;
  lockTargetProxyPos = Trail(lockTargetProxyPos, lockTargetTranform->GetPosition(), lockSpeedRatePlus);
}

// The proxy keeps between the two, but near the player.
void CameraTargetProxy::FollowBetween() {
  Vector3 goal = targetTransform->GetPosition();
  if (lockTargetTranform) {
    const Vector3 way = lockTargetTranform->GetPosition() - goal;
    goal += Unit(way) * std::min(Length(way) / 2, lockDistance);
    GetTransform().LookAt(lockTargetTranform->GetPosition());
  }
  GetTransform().SetPosition(Trail(GetTransform().GetPosition(), goal, lockSpeedRate));
}

#include "act/skill/act_edit_camera_animation.h"

#include <fmt/format.h>

#include <utility>

#include "act/system/act_system_driver.h"
#include "engine/core/utilities/camera_carrier.h"
#include "foundation/system/engine_prop_utils.h"

using namespace platform;

void ACTEditCameraAnimation::Play(std::string_view animationPath, float duration, ACTActor& target,
                                  std::string_view slotName) {
  _isPlaying = true;
  _animationPath = animationPath;
  _duration = duration;
  const Ref<Transform> bone = slotName.empty() ? nullptr : target.boneController->GetBoneByName(slotName);
  _targetTrans = bone ? bone : Ref(target.GetTransform());

  const auto take = [this, ride = ++lastRide](Ref<SceneObject> animation) { OnLoaded(ride, animation); };
  ACTSystemDriver::GetInstance()->ObjectPool->assetLoader().GetGameObject(
      animationPath, ACT_VOID_OBJ<SceneObject>::Of(Ref<const Object>(*this), take));
}

// The one that carries the camera goes only now, so that the view doesn't jump back in between. In a new
// scene the ride goes on, or the camera would end with the old one.
void ACTEditCameraAnimation::OnLoaded(uint32_t ride, Ref<SceneObject> animation) {
  if (!_isPlaying || ride != lastRide) return Destroy(animation);
  if (!animation) {
    return ACTLogger::Error(fmt::format("切换为相机动画模式失败，因为路径为{}找不到资源", _animationPath));
  }
  GetOff();
  _animationGO = animation;
  animation->Persist();
  const Ref<SceneObject> slot = animation->FindChild("camera_slot");
  CameraCarrier::Hang(GetOwner(), slot ? slot : animation);
  LetMotionsRest(true);
}

void ACTEditCameraAnimation::OnFrame() {
  if (!_isPlaying) return;
  _duration -= EnginePropUtils::Instance().deltaTime;
  if (_duration < 0) return Stop();
  if (_animationGO && _targetTrans) _animationGO->GetTransform().SetPosition(_targetTrans->GetPosition());
}

void ACTEditCameraAnimation::Stop() {
  _isPlaying = false;
  GetOff();
}

void ACTEditCameraAnimation::GetOff() {
  if (!_animationGO) return;
  CameraCarrier::TakeOff(GetOwner());
  LetMotionsRest(false);
  Destroy(std::exchange(_animationGO, nullptr));
}

// If the camera ends as a whole, there is nobody to take off.
void ACTEditCameraAnimation::OnDestroyed() {
  if (GetOwner().IsAlive()) return Stop();
  Destroy(_animationGO);
}

void ACTEditCameraAnimation::LetMotionsRest(bool rest) const {
  if (const Ref<Component> motions = GetOwner().Get("VornMainCamera")) motions->SetEnabled(!rest);
}

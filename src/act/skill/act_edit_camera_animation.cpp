#include "act/skill/act_edit_camera_animation.h"

#include <fmt/format.h>

#include <utility>

#include "act/system/act_logger.h"
#include "act/system/act_system_driver.h"
#include "engine/core/utilities/camera_carrier.h"
#include "foundation/system/engine_prop_utils.h"

using namespace platform;

void ACTEditCameraAnimation::Play(std::string_view animationPath, float duration, ACTActor& target,
                                  std::string_view slotName) {
  _isPlaying = true;
  _animationPath = animationPath;
  _duration = duration;
  _target = CharacterLife(target);
  const Ref<Transform> bone = slotName.empty() ? nullptr : target.boneController->GetBoneByName(slotName);
  _targetTrans = bone ? bone : Ref(target.GetTransform());

  // What comes after this component has gone must go, too.
  const auto take = [self = Ref(this), ride = ++lastRide](Ref<SceneObject> animation) {
    self ? self->OnLoaded(ride, animation) : Destroy(animation);
  };
  ACTSystemDriver::GetInstance()->ObjectPool->assetLoader().GetGameObject(
      animationPath, ACT_VOID_OBJ<SceneObject>::Unowned(take));
}

// What has carried the camera so far goes only now, so that the view doesn't jump back in between. In a new
// scene the ride goes on, or the camera would end with the old one.
void ACTEditCameraAnimation::OnLoaded(uint32_t ride, Ref<SceneObject> animation) {
  if (!_isPlaying || ride != lastRide) return Destroy(animation);
  if (!animation) {
    return ACTLogger::Error(fmt::format("切换为相机动画模式失败，因为路径为{}找不到资源", _animationPath));
  }
  GetOff();
  isAway = true;
  _animationGO = animation;
  animation->Persist();
  CameraCarrier::Hang(GetOwner(), animation->FindChild("camera_slot"));
  LetMotionsRest(true);
  Follow();
}

void ACTEditCameraAnimation::OnFrame() {
  if (!_isPlaying) return;
  _duration -= EnginePropUtils::Instance().deltaTime;
  _duration < 0 ? Stop() : Follow();
}

// Once the target is gone, or in his pool, the ride stays where it is.
void ACTEditCameraAnimation::Follow() const {
  if (_animationGO && _target.Get() && _targetTrans)
    _animationGO->GetTransform().SetPosition(_targetTrans->GetPosition());
}

void ACTEditCameraAnimation::Stop() {
  _isPlaying = false;
  GetOff();
}

void ACTEditCameraAnimation::GetOff() {
  if (!std::exchange(isAway, false)) return;
  CameraCarrier::TakeOff(GetOwner());
  LetMotionsRest(false);
  Destroy(_animationGO);
}

void ACTEditCameraAnimation::LetMotionsRest(bool rest) const {
  if (const Ref<Component> motions = GetOwner().Get("VornMainCamera")) motions->SetEnabled(!rest);
}

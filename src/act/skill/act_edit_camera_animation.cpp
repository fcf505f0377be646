#include "act/skill/act_edit_camera_animation.h"

#include <fmt/format.h>

#include <utility>

#include "act/system/act_logger.h"
#include "act/system/act_system_driver.h"
#include "engine/core/utilities/camera_carrier.h"
#include "foundation/system/engine_prop_utils.h"

using namespace platform;

void ACTEditCameraAnimation::Play(std::string_view path, float seconds, ACTActor& actor,
                                  std::string_view slotName) {
  isPlaying = true;
  animationPath = path;
  duration = seconds;
  target = CharacterLife(actor);
  const Ref<Transform> bone = slotName.empty() ? nullptr : actor.boneController->GetBoneByName(slotName);
  targetTrans = bone ? bone : Ref(actor.GetTransform());

  // What comes after this component has gone must go, too.
  const auto take = [self = Ref(this), ride = ++lastRide](Ref<SceneObject> animation) {
    self ? self->OnLoaded(ride, animation) : Destroy(animation);
  };
  ACTSystemDriver::GetInstance()->ObjectPool->assetLoader().GetGameObject(
      path, ACT_VOID_OBJ<SceneObject>::Unowned(take));
}

// What has carried the camera so far goes only now, so that the view doesn't jump back in between. In a new
// scene the ride goes on, or the camera would end with the old one.
void ACTEditCameraAnimation::OnLoaded(uint32_t ride, Ref<SceneObject> animation) {
  if (!isPlaying || ride != lastRide) return Destroy(animation);
  if (!animation) {
    return ACTLogger::Error(fmt::format("切换为相机动画模式失败，因为路径为{}找不到资源", animationPath));
  }
  GetOff();
  isAway = true;
  animationGO = animation;
  animation->Persist();
  CameraCarrier::Hang(GetOwner(), animation->FindChild("camera_slot"));
  LetMotionsRest(true);
  Follow();
}

void ACTEditCameraAnimation::OnFrame() {
  if (!isPlaying) return;
  duration -= EnginePropUtils::Instance().deltaTime;
  duration < 0 ? Stop() : Follow();
}

// Once the target is gone, or in his pool, the ride stays where it is.
void ACTEditCameraAnimation::Follow() const {
  if (animationGO && target.Get() && targetTrans)
    animationGO->GetTransform().SetPosition(targetTrans->GetPosition());
}

void ACTEditCameraAnimation::Stop() {
  isPlaying = false;
  GetOff();
}

void ACTEditCameraAnimation::GetOff() {
  if (!std::exchange(isAway, false)) return;
  CameraCarrier::TakeOff(GetOwner());
  LetMotionsRest(false);
  Destroy(animationGO);
}

void ACTEditCameraAnimation::LetMotionsRest(bool rest) const {
  if (const Ref<Component> motions = GetOwner().Get("VornMainCamera")) motions->SetEnabled(!rest);
}

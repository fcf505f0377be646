#include "platform/animation/register_types.h"

#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/animation/override_controller.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterAnimationTypes(TypeRegistry& types) {
  types.Add<AnimationClipDescription>("AnimationClipDescription")
      .Field("name", &AnimationClipDescription::name)
      .Field("length", &AnimationClipDescription::length)
      .Field("loops", &AnimationClipDescription::loops);
  types.Add<AnimationClip, Asset>("AnimationClip")
      .Handler("FromDescription", &AnimationClip::FromDescription);
  types.Add<AnimatorControllerDescription>("AnimatorControllerDescription")
      .Field("name", &AnimatorControllerDescription::name)
      .Field("clips", &AnimatorControllerDescription::clips);
  types.Add<AnimatorController, Asset>("AnimatorController")
      .Handler("FromDescription", &AnimatorController::FromDescription);
  types.Add<OverrideController, AnimatorController>("OverrideController");
  types.Add<AvatarDescription>("AvatarDescription").Field("name", &AvatarDescription::name);
  types.Add<Avatar, Asset>("Avatar").Handler("FromDescription", &Avatar::FromDescription);

  types.Add<Animator, Component>("Animator")
      .Saved("controller", &Animator::controller)
      .Saved("avatar", &Animator::avatar);
  types.Add<LegacyAnimation, Component>("LegacyAnimation")
      .Saved("clips", &LegacyAnimation::clips)
      .Saved("defaultClip", &LegacyAnimation::defaultClip)
      .Saved("cullingType", &LegacyAnimation::cullingType);
}
}  // namespace platform
